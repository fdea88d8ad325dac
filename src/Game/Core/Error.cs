using OVMod.Data;

namespace OVMod;

/// <summary>What the servers' refusals of a login mean to the player.</summary>
public static class Error
{
    public const int ACCOUNT_IS_BANNED = 997, INVALID_ACCOUNT = 999;

    public static string ErrorMessage(int code) => TextTable.Localization(code switch
    {
        ACCOUNT_IS_BANNED => "ERROR_ACCOUNT_IS_BANNED",
        INVALID_ACCOUNT => "ERROR_INVALID_ACCOUNT",
        _ => "ERROR_OCCURRED",
    });
}
