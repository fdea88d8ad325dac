namespace Common;

/// <summary>The bay reached in the break-through today, and the furthest ever.</summary>
public readonly record struct SDailyBThroughModeInfo(EDAILY_MODES Mode, uint DailyBay, uint FinalBay);
