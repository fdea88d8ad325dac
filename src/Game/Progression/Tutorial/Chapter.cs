using OVMod.Data;

namespace OVMod.SubSystem.Tutorial;

/// <summary>A running chapter. Returns its steps in order.</summary>
public sealed class Chapter(TutorialTable.Chapter reference)
{
    private const int MostReturns = 3;

    private int m_returns;

    public TutorialTable.Chapter Reference => reference;
    public List<TutorialGuideTable.Guide> GuideList { get; } = TutorialGuideTable.Instance.GetGuideList(reference.Id);

    /// <summary>The number of steps returned so far.</summary>
    public int GuideIndex { get; private set; }

    public bool IsRemainingGuide => GuideIndex < GuideList.Count;

    public TutorialGuideTable.Guide? Start()
    {
        Logger.Trace("Start chapter - id: " + Reference.Id);
        GuideIndex = 0;
        return GetNextGuide(false);
    }

    /// <summary>The next step. A manual step is only returned if <paramref name="isManual"/> is set.</summary>
    public TutorialGuideTable.Guide? GetNextGuide(bool isManual)
    {
        if (!IsRemainingGuide || (GuideList[GuideIndex].IsManualType && !isManual))
            return null;
        var step = GuideList[GuideIndex++];
        Logger.Trace("Ready next guide - id: " + step.Id);
        return step;
    }

    /// <summary>Leaves out the steps before the next text. Returns false when none follows.</summary>
    public bool SkipToText()
    {
        var next = GuideList.FindIndex(GuideIndex, static step => step.Action == GuideType.GENERAL);
        GuideIndex = Math.Max(GuideIndex, next);
        return next >= 0;
    }

    /// <summary>Makes the step before the running one the next. Returns false when that has happened too often.</summary>
    public bool GoBack()
    {
        GuideIndex = Math.Max(0, GuideIndex - 2);
        return ++m_returns <= MostReturns;
    }
}
