/*
 * Checks chat messages by cutting them at separators and looking up each whole piece in lower
 * case, stopping at the first one found.
 */
namespace OVMod.Data;

public sealed class Word : Row
{
    private string m_text = "";

    public override string? Key => m_text;

    public override bool Load(Query row)
    {
        m_text = row.String("_WORD");
        return true;
    }
}

/// <summary>Words that no chat message may hold, in lower case.</summary>
public sealed class ForbiddenWordTable : GenericTable<ForbiddenWordTable, Word>
{
    private static readonly char[] s_separators = [' ', ',', '.', ':', '\t', '\''];

    public override string KeyField => "_WORD";

    public override Word? Find(string? key) => base.Find(key?.ToLowerInvariant());

    public bool IsForbidden(string message)
    {
        // Split keeps empty pieces and any other punctuation: "Oh, no!" gives "Oh", "" and "no!",
        // and the last is looked up with its mark.
        foreach (var word in message.Split(s_separators))
            if (Find(word) is not null)
                return true;
        return false;
    }

    /// <summary>Doubles every double quote.</summary>
    public static string VerifyText(string src) => src.Replace("\"", "\"\"");
}
