namespace OVMod.Server;

/// <summary>The game's own constants, which the client shows its prices from.</summary>
public static class Settings
{
    public static uint Number(string key, int otherwise) => (uint)Math.Max(0, Configure.Instance.GetInteger(key, otherwise));

    public static string Text(string key) => Configure.Instance.GetString(key, "");
}
