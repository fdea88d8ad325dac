using System.Security.Cryptography;
using System.Text;

namespace OVMod;

/// <summary>AES in CBC mode with an initialisation vector of zeros, so that equal texts give equal results. Encrypted texts are Base64.</summary>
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
