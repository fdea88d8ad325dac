/// <summary>Old numbers that nothing uses any more.</summary>
public static class SystemConfigure
{
    /// <summary>
    /// The compiler copies constants into the code that reads them, so after a change here another
    /// assembly sees the new value only when it is rebuilt as well.
    /// </summary>
    public const float FIXED_TIMESTEP = 0.05f;
    public const int STATIC_LAYER = 0;
    public const int RESURRECTION_COST = 2;
    public const int COIN_PER_ALIENS_ORGAN = 2;
    public const int PAY_HOUR = 2;
    public const int PAY_PER_HOUR = 100;
    public const int DAILY_BONUS_DAY_1_COIN = 500;
    public const int DAILY_BONUS_DAY_2_BUCK = 10;
    public const string DAILY_BONUS_DAY_3_ITEM = "AHD20005";
    public const string DAILY_BONUS_DAY_4_ITEM = "AUP20005";
    public const string DAILY_BONUS_DAY_5_ITEM = "ALO20005";
}
