namespace OVMod;

/// <summary>Reads constants for the rules that the game and its server share.</summary>
public static class Settings
{
    public static uint Number(string key, int otherwise) => (uint)Math.Max(0, Configure.Instance.GetInteger(key, otherwise));

    public static string Text(string key) => Configure.Instance.GetString(key, "");
}
