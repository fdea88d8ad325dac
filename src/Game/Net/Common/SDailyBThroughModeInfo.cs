namespace Common;

/// <summary>How far the break-through has got today, and at best.</summary>
public readonly record struct SDailyBThroughModeInfo(EDAILY_MODES Mode, uint DailyBay, uint FinalBay);
