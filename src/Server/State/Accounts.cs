using System.Diagnostics;
using System.Globalization;

namespace OVMod.Server.State;

/// <summary>The players' accounts and their session tokens.</summary>
public sealed class Accounts(Store store, ServerClock clock)
{
    private static readonly TimeSpan s_renewalTime = TimeSpan.FromDays(7);

    /// <summary>When this process has opened each session, by the token's digest. Unlike the clock, this never jumps.</summary>
    private readonly Dictionary<string, long> m_opened = [];

    public TimeSpan SessionLife { get; set; } = TimeSpan.FromSeconds(Constant.SESSION_LIFE_TIME);

    /// <summary>Finds the account to which an access id leads, or creates it. The access id is the account's only secret.</summary>
    public ulong Find(string accessId, out bool isNew)
    {
        isNew = store.AccountOf(accessId) is null;
        if (isNew)
            store.Run("INSERT INTO account (access) VALUES ($1)", Store.Digest(accessId));
        return (ulong)store.AccountOf(accessId)!;
    }

    /// <summary>Creates an account without an access id, so nobody can log in to it.</summary>
    public ulong Invite(string name)
    {
        store.Run("INSERT INTO account (name) VALUES ($1)", ByName(name) == 0 ? name : null);
        return Convert.ToUInt64(store.Ask("SELECT last_insert_rowid()"), CultureInfo.InvariantCulture);
    }

    public uint Options(ulong user) =>
        Convert.ToUInt32(store.Ask("SELECT options FROM account WHERE id = $1", (long)user) ?? 1, CultureInfo.InvariantCulture);

    public void SetOptions(ulong user, uint options) => store.Run("UPDATE account SET options = $2 WHERE id = $1", (long)user, options);

    public void SetPushToken(ulong user, string token) => store.Run("UPDATE account SET push = $2 WHERE id = $1", (long)user, token);

    /// <summary>A player's name; empty for an unknown player.</summary>
    public string Name(ulong user) => store.Ask("SELECT name FROM account WHERE id = $1", (long)user) as string ?? "";

    /// <summary>The id of the player with this name; 0 when there is none.</summary>
    public ulong ByName(string name) =>
        Convert.ToUInt64(store.Ask("SELECT id FROM account WHERE name = $1", name) ?? 0, CultureInfo.InvariantCulture);

    /// <summary>Changes a player's name. Returns false when another player has it.</summary>
    public bool Rename(ulong user, string name)
    {
        if (ByName(name) is var owner && owner != 0 && owner != user)
            return false;
        store.Run("UPDATE account SET name = $2 WHERE id = $1", (long)user, name);
        return true;
    }

    /// <summary>
    /// Replaces a token by a new one. Returns null when the token cannot be renewed. The new token is computed from the old
    /// one and the request id: if the answer was lost, a repeated request gets the same token, although the server stores
    /// only digests.
    /// </summary>
    public string? Renew(ulong user, string token, string requestId)
    {
        var successor = (requestId.Length == 0 ? Guid.NewGuid() : new Guid(Store.Digest(token + requestId).AsSpan(0, 16))).ToString();
        if (!IsRenewable(user, token))
            return IsRenewable(user, successor) ? successor : null;
        store.Run("DELETE FROM session WHERE token = $1", Store.Digest(token));
        m_opened.Remove(Key(token));
        return OpenSession(user, successor);
    }

    public string OpenSession(ulong user) => OpenSession(user, Guid.NewGuid().ToString());

    private string OpenSession(ulong user, string token)
    {
        var expires = ServerClock.Text(clock.Now + SessionLife);
        store.Run("DELETE FROM session WHERE account = $1 AND expires < $2", (long)user, ServerClock.Text(clock.Now - s_renewalTime));
        store.Run("INSERT INTO session VALUES ($1, $2, $3)", Store.Digest(token), (long)user, expires);
        m_opened[Key(token)] = Stopwatch.GetTimestamp();
        return token;
    }

    public bool IsValid(ulong user, string token) => Expiry(user, token) is { } expiry && expiry > clock.Now;

    /// <summary>
    /// True when the token belongs to this player, was not replaced, and expired at most a week ago. A jump of the clock does
    /// not shorten that week.
    /// </summary>
    public bool IsRenewable(ulong user, string token) => Expiry(user, token) is { } expiry
        && (expiry + s_renewalTime > clock.Now
            || (m_opened.TryGetValue(Key(token), out var opened) && Stopwatch.GetElapsedTime(opened) < SessionLife + s_renewalTime));

    /// <summary>Ends one session. The player may have others, in other windows.</summary>
    public void CloseSession(ulong user, string token) =>
        store.Run("DELETE FROM session WHERE token = $1 AND account = $2", Store.Digest(token), (long)user);

    public int ExpireAll() => store.Run("UPDATE session SET expires = $1", ServerClock.Text(clock.Now.AddSeconds(-1)));

    private static string Key(string token) => Convert.ToHexString(Store.Digest(token));

    private DateTime? Expiry(ulong user, string token) =>
        store.Ask("SELECT expires FROM session WHERE token = $1 AND account = $2", Store.Digest(token), (long)user) is string text
            ? ServerClock.Parse(text)
            : null;
}
