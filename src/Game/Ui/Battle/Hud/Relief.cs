namespace OVMod.UI;

/// <summary>Who should leave the fight, and who is fit to take over.</summary>
internal static class Relief
{
    private const float Weak = 0.5f;
    private const double Fit = 0.7;

    public static bool IsWeak(Entity.Actor unit) => unit.Life <= Weak * unit.MaxLife;

    public static bool IsFit(Instance.Character member) => !member.IsDie && member.StatController is { MaxLife: > 0 } stats && stats.Life >= Fit * stats.MaxLife;
}
