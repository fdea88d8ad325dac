using OVMod.Network;

namespace OVMod;

/// <summary>
/// The accounts of this device, in place of a sign-in service: one guest, and one in the name of whoever uses the
/// computer. Each is a random id in a file that outlives a reinstallation; whoever knows it can play as that player.
/// </summary>
internal sealed class LocalIdentity
{
    private const string SignedIn = "SIGNED_IN";

    private static readonly CConfigFile s_guestFile = new("guid_config.txt"), s_namedFile = new("account_config.txt");

    /// <summary>Somebody has signed in or out.</summary>
    public event Action? Changed;

    /// <summary>Who is signed in, also from an earlier run.</summary>
    public FirebaseManager.UserInfo? User => (FirebaseManager.EAUTH_TYPE)Prefs.GetInt(Prefs.Type.System, SignedIn) switch
    {
        FirebaseManager.EAUTH_TYPE.Guest when Read(s_guestFile) is { } id => new(FirebaseManager.EAUTH_TYPE.Guest, id, id, null),
        FirebaseManager.EAUTH_TYPE.Google when Read(s_namedFile) is { } id => new(FirebaseManager.EAUTH_TYPE.Google, Environment.UserName, id, Environment.UserName + "@localhost"),
        _ => null,
    };

    /// <summary>False when the id cannot be kept.</summary>
    public bool SignIn(FirebaseManager.EAUTH_TYPE type)
    {
        if (GetId(type == FirebaseManager.EAUTH_TYPE.Guest ? s_guestFile : s_namedFile) is null)
            return false;
        Prefs.SetInt(Prefs.Type.System, SignedIn, (int)type);
        Changed?.Invoke();
        return true;
    }

    public void SignOut()
    {
        Prefs.SetInt(Prefs.Type.System, SignedIn, (int)FirebaseManager.EAUTH_TYPE.Unknown);
        Changed?.Invoke();
    }

    /// <summary>The device's own id, made at the first question.</summary>
    public static string? GetGuestId() => GetId(s_guestFile);

    private static string? GetId(CConfigFile file)
    {
        if (Read(file) is { } known)
            return known;
        var id = Guid.NewGuid().ToString();
        try
        {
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
            return file.ReadStringFromFile() is { Length: > 0 } id ? id : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Error("Identity not read: " + e.Message);
            return null;
        }
    }
}
