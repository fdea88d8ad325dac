using OVMod.Network;

namespace OVMod;

/// <summary>
/// The accounts of this device, in place of a sign-in service: one guest, and one in the name of whoever uses the
/// computer. Each is a random id in a file of the data folder; whoever knows it can play as that player.
/// </summary>
internal sealed class LocalIdentity
{
    private const string SignedIn = "SIGNED_IN";

    /// <summary>Set once an id has been made in the data folder itself.</summary>
    private const string OwnFiles = "IDENTITY_IN_DATA_FOLDER";

    private static readonly CConfigFile s_guestFile = new(CaptainFiles.GuestKey), s_namedFile = new(CaptainFiles.NamedKey);

    /// <summary>Raised when somebody has signed in or out.</summary>
    public event Action? Changed;

    /// <summary>The user who is signed in, perhaps since an earlier run.</summary>
    public FirebaseManager.UserInfo? User => (FirebaseManager.EAUTH_TYPE)Prefs.GetInt(Prefs.Type.System, SignedIn) switch
    {
        FirebaseManager.EAUTH_TYPE.Guest when Read(s_guestFile) is { } id => new(FirebaseManager.EAUTH_TYPE.Guest, id, id, null),
        FirebaseManager.EAUTH_TYPE.Google when Read(s_namedFile) is { } id => new(FirebaseManager.EAUTH_TYPE.Google, Environment.UserName, id, Environment.UserName + "@localhost"),
        _ => null,
    };

    /// <summary>Signs in. Returns false when the id cannot be saved.</summary>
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

    /// <summary>The device's own id, which is made when it is first needed.</summary>
    public static string? GetGuestId() => GetId(s_guestFile);

    /// <summary>The name of an id file that holds no id, or is missing although its account is signed in and there is no other; else null.</summary>
    public static string? FindDamagedFile() => DamagedFiles().FirstOrDefault()?.Name;

    /// <summary>Renames the damaged files and signs out, so that the next sign-in makes a new id.</summary>
    public static void SetDamagedFilesAside()
    {
        CaptainFiles.Attempt(static () =>
        {
            foreach (var file in DamagedFiles())
                CaptainFiles.SetAside(file.FullPath, file.FullPath, "damaged");
        });
        FirebaseManager.Instance?.SignOut();
    }

    private static IEnumerable<CConfigFile> DamagedFiles()
    {
        var signedIn = (FirebaseManager.EAUTH_TYPE)Prefs.GetInt(Prefs.Type.System, SignedIn);
        foreach (var (type, file, other) in new[] { (FirebaseManager.EAUTH_TYPE.Guest, s_guestFile, s_namedFile), (FirebaseManager.EAUTH_TYPE.Google, s_namedFile, s_guestFile) })
            if (Read(file) is null && (File.Exists(file.FullPath) || type == signedIn && Read(other) is null))
                yield return file;
    }

    /// <summary>Versions before 27 December 2026 kept the id in the folder above. It is copied to a data folder in which somebody has signed in before.</summary>
    private static void TakeOver(CConfigFile file)
    {
        var old = Path.Combine(Path.GetDirectoryName(file.FullPath)!, "..", file.Name);
        if (!File.Exists(file.FullPath) && Prefs.GetInt(Prefs.Type.System, SignedIn, -1) >= 0 && File.Exists(old) && Prefs.GetInt(Prefs.Type.System, OwnFiles) == 0)
            File.Copy(old, file.FullPath);
    }

    private static string? GetId(CConfigFile file)
    {
        if (Read(file) is { } known)
            return known;
        var id = Guid.NewGuid().ToString();
        try
        {
            file.WriteStringToFile(id);
            Prefs.SetInt(Prefs.Type.System, OwnFiles, 1);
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
            TakeOver(file);
            return file.ReadStringFromFile() is { } id && Guid.TryParseExact(id, "D", out _) ? id : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Error("Identity not read: " + e.Message);
            return null;
        }
    }
}
