using System.Security.Cryptography;
using System.Text;

namespace OVMod;

/// <summary>Keeps short texts on the device unreadable. An empty text stays empty.</summary>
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

/// <summary>AES in CBC mode with an initialisation vector of zeros, so that equal texts give equal results; Base64 outside.</summary>
public static class OVCipher
{
    private static readonly byte[] s_vector = new byte[16];

    public static string AESEncrypt(string input, string key)
    {
        using var aes = Cipher(key);
        return Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(input), s_vector));
    }

    public static string AESDecrypt(string input, string key)
    {
        using var aes = Cipher(key);
        return Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(input), s_vector));
    }

    private static Aes Cipher(string key)
    {
        var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(key);
        return aes;
    }
}

/// <summary>RSA with keys in their XML form, carried as Base64.</summary>
public static class OVRSAHelper
{
    public static bool Initialize() => true;

    public static string RSAEncrypt(string sValue, string sPubKey)
    {
        using var rsa = Key(sPubKey);
        return Convert.ToBase64String(rsa.Encrypt(Encoding.UTF8.GetBytes(sValue), RSAEncryptionPadding.Pkcs1));
    }

    public static string RSADecrypt(string sValue, string sPrvKey)
    {
        using var rsa = Key(sPrvKey);
        return Encoding.UTF8.GetString(rsa.Decrypt(Convert.FromBase64String(sValue), RSAEncryptionPadding.Pkcs1));
    }

    private static RSA Key(string key)
    {
        var rsa = RSA.Create();
        rsa.FromXmlString(Encoding.UTF8.GetString(Convert.FromBase64String(key)));
        return rsa;
    }
}
