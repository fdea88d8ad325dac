using System.Text.RegularExpressions;

namespace OVMod.Data;

public sealed class Name : Row
{
    private string m_text = "";

    public override string? Key => m_text;

    public override bool Load(Query row)
    {
        m_text = row.String("_NAME");
        return true;
    }
}

/// <summary>Names that no player may take, in lower case, and the checks of a name's form.</summary>
public sealed partial class ForbiddenNameTable : GenericTable<ForbiddenNameTable, Name>
{
    public override string KeyField => "_NAME";

    public override Name? Find(string? key) => base.Find(key?.ToLowerInvariant());

    public bool IsForbidden(string name) => Find(name) is not null;

    /// <summary>Latin letters, digits, Hangul and Chinese characters; a digit may not come first, unless it stands alone.</summary>
    public static bool IsValidNameFormat(string name) =>
        !(name.Length > 1 && char.IsAsciiDigit(name[0])) && NameFormat().IsMatch(name);

    public static bool IsValidEmail(string email) => EmailFormat().IsMatch(email);

    [GeneratedRegex(@"^[a-zA-Z0-9가-힣一-龥]*\z")]
    private static partial Regex NameFormat();

    [GeneratedRegex(@"^[\w.-]+@(\[(\d{1,3}\.){3}|([\w-]+\.)+)([a-zA-Z]{2,4}|\d{1,3})\]?\z")]
    private static partial Regex EmailFormat();
}
