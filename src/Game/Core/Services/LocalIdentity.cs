using OVMod.Network;

namespace OVMod;

/// <summary>
/// The accounts of this device, in place of a sign-in service: one guest, and one in the name of whoever uses the
/// computer. Each is a random id in a file of the data folder; whoever knows it can play as that player.
/// </summary>
internal sealed class LocalIdentity
{
    private const string SignedIn = "SIGNED_IN";

    private static readonly Dictionary<FirebaseManager.EAUTH_TYPE, CConfigFile> s_files = new()
    {
        [FirebaseManager.EAUTH_TYPE.Guest] = new(CaptainFiles.GuestKey),
        [FirebaseManager.EAUTH_TYPE.Google] = new(CaptainFiles.NamedKey),
    };

    /// <summary>Raised when somebody has signed in or out.</summary>
    public event Action? Changed;

    /// <summary>The user who is signed in, perhaps since an earlier run.</summary>
    public FirebaseManager.UserInfo? User
    {
        get
        {
            var type = (FirebaseManager.EAUTH_TYPE)Prefs.GetInt(Prefs.Type.System, SignedIn);
            if (!s_files.TryGetValue(type, out var file) || Read(file) is not { } id)
                return null;
            return type == FirebaseManager.EAUTH_TYPE.Guest ? new(type, id, id, null) : new(type, Environment.UserName, id, Environment.UserName + "@localhost");
        }
    }

    /// <summary>The ids that this device has.</summary>
    public static IEnumerable<string> Ids => s_files.Values.Select(Read).OfType<string>();

    /// <summary>Signs in. Returns false when the id cannot be saved.</summary>
    public bool SignIn(FirebaseManager.EAUTH_TYPE type)
    {
        if (GetId(s_files[type]) is null)
            return false;
        Prefs.SetInt(Prefs.Type.System, SignedIn, (int)type);
        Changed?.Invoke();
        return true;
    }

    /// <summary>Signs in with an id that can lead to a captain. If all lead to others, a new one is made.</summary>
    public void SignIn(Predicate<string> canLead)
    {
        if (s_files.Any(account => Read(account.Value) is { } id && canLead(id) && SignIn(account.Key)))
            return;
        var type = s_files.Keys.FirstOrDefault(static type => Read(s_files[type]) is null, FirebaseManager.EAUTH_TYPE.Guest);
        CaptainFiles.SetAside(s_files[type].FullPath);
        if (GetId(s_files[type]) is { } id && canLead(id))
            SignIn(type);
    }

    public void SignOut()
    {
        Prefs.SetInt(Prefs.Type.System, SignedIn, (int)FirebaseManager.EAUTH_TYPE.Unknown);
        Changed?.Invoke();
    }

    /// <summary>The device's own id, which is made when it is first needed.</summary>
    public static string? GetGuestId() => GetId(s_files[FirebaseManager.EAUTH_TYPE.Guest]);

    private static string? GetId(CConfigFile file)
    {
        if (Read(file) is { } known)
            return known;
        try
        {
            // Only another server cannot find a captain without his key.
            var copies = Boot.Settings is { IsGuest: true } ? CaptainFiles.CopiesOf(file.FullPath) : [];
            var id = copies.Select(static copy => Read(new CConfigFile(copy))).FirstOrDefault(static key => key is not null) ?? Guid.NewGuid().ToString();
            CaptainFiles.SetAside(file.FullPath);
            file.WriteStringToFile(id);
            return id;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Error("Identity not written: " + e.Message);
            return null;
        }
    }

    private static string? Read(CConfigFile file)
    {
        try
        {
            return file.ReadStringFromFile() is { } id && Guid.TryParseExact(id, "D", out _) ? id : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Error("Identity not read: " + e.Message);
            return null;
        }
    }
}
