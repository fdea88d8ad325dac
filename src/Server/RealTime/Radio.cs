using OVMod.Engine;
using OVMod.Server.Api.Social;

namespace OVMod.Server.RealTime;

/// <summary>
/// Answers a player who is alone in his chat room, in the name of one of the server's captains. The answers say that a
/// computer speaks, and only greetings and questions about the game get one.
/// </summary>
public sealed class Radio(TcpDoor door)
{
    private static readonly List<Dictionary<string, string>> s_answers = ServerContent.Sheet("radio.txt");

    /// <summary>The pause before an answer, and the least time between two answers to one player.</summary>
    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(4), s_silence = TimeSpan.FromSeconds(40);

    /// <summary>Chooses an answer to a line. Returns null for a line that gets none.</summary>
    public static string? AnswerTo(string line, string name)
    {
        var words = line.ToLowerInvariant().Split(line.Where(letter => !char.IsLetterOrDigit(letter)).Distinct().ToArray(), StringSplitOptions.RemoveEmptyEntries);
        var fitting = s_answers.FindAll(answer => line.Length <= answer.Number("most") && answer["words"].Split('|').Any(IsSaid));
        if (fitting.Count == 0)
            return null;
        var answer = fitting[Random.Shared.Next(fitting.Count)];
        return string.Format(null, answer[line.Any(IsHangul) ? "kr" : "en"], name);

        bool IsSaid(string word) => Array.Exists(words, said => IsHangul(word[0]) ? said.Contains(word, StringComparison.Ordinal) : said == word);
    }

    /// <summary>Answers a player's line after a while, if he is still alone then.</summary>
    internal async Task Hear(PlayerLink player, string line)
    {
        if (Environment.TickCount64 < player.RadioSilentUntil || !IsAlone(player) || AnswerTo(line, player.Name) is not { } answer)
            return;
        player.RadioSilentUntil = Environment.TickCount64 + (long)s_silence.TotalMilliseconds;
        await Task.Delay(s_pause);
        var (captain, name) = Ledger.Work(door.Server.Store, AnyCaptain);
        if (name.Length > 0 && player.IsOpen && player.Room != 0 && IsAlone(player))
            player.Line((ushort)ECHATTING_TYPE.CHATTING_TYPE_NORMAL, captain, name, answer, DEF.SUCCESS);
    }

    private static bool IsHangul(char letter) => letter is >= '\uAC00' and <= '\uD7A3';

    private bool IsAlone(PlayerLink player) => !door.Players().Exists(other => other.User != player.User && other.Room == player.Room);

    private (ulong Captain, string Name) AnyCaptain(Ledger ledger)
    {
        var captains = ledger.Shared<Neighbourhood>().Captains;
        var captain = captains.Count > 0 ? captains[Random.Shared.Next(captains.Count)] : 0;
        return (captain, door.Server.Accounts.Name(captain));
    }
}
