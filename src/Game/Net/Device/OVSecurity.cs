namespace OVMod;

/// <summary>Encrypts short texts that are saved on the device. An empty text stays empty.</summary>
public static class OVSecurity
{
    /// <summary>The key that saved login ids were encrypted with, from the settings of the build.</summary>
    public static string DEFAULT_INTERNAL_KEY => BuildSettings.Current.CipherKey;

    public static string AESEncrypt256(string? input) => AESEncrypt256(input, DEFAULT_INTERNAL_KEY);

    public static string AESEncrypt256(string? input, string key) =>
        string.IsNullOrEmpty(input) ? "" : OVCipher.AESEncrypt(input, key);

    public static string AESDecrypt256(string? input) => AESDecrypt256(input, DEFAULT_INTERNAL_KEY);

    /// <summary>Throws when the text is damaged or was encrypted with another key.</summary>
    public static string AESDecrypt256(string? input, string key) =>
        string.IsNullOrEmpty(input) ? "" : OVCipher.AESDecrypt(input, key);
}
