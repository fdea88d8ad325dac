/*
 * Each call builds its own RSA object from the key text and disposes of it afterwards, so calls
 * share no state.
 */
using System.Security.Cryptography;
using System.Text;

namespace OVMod;

/// <summary>RSA for short texts. Keys are in their XML form; keys and encrypted texts are Base64.</summary>
public static class OVRSAHelper
{
    public static bool Initialize() => true;

    public static string RSAEncrypt(string sValue, string sPubKey)
    {
        using var rsa = Key(sPubKey);
        // The padding takes at least 11 bytes, so a 2048-bit key holds at most 245 bytes of UTF-8;
        // longer text throws.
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
