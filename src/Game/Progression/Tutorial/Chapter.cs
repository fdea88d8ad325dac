using OVMod.Data;

namespace OVMod.SubSystem.Tutorial;

/// <summary>A chapter while it runs: hands out its steps in order.</summary>
public sealed class Chapter(TutorialTable.Chapter reference)
{
    public TutorialTable.Chapter Reference => reference;
    public List<TutorialGuideTable.Guide> GuideList { get; } = TutorialGuideTable.Instance.GetGuideList(reference.Id);

    /// <summary>How many steps were handed out.</summary>
    public int GuideIndex { get; private set; }

    public bool IsRemainingGuide => GuideIndex < GuideList.Count;

    public TutorialGuideTable.Guide? Start()
    {
        Logger.Trace("Start chapter - id: " + Reference.Id);
        GuideIndex = 0;
        return GetNextGuide(false);
    }

    /// <summary>A manual step stays until it is asked for as one.</summary>
    public TutorialGuideTable.Guide? GetNextGuide(bool isManual)
    {
        if (!IsRemainingGuide || (GuideList[GuideIndex].IsManualType && !isManual))
            return null;
        var step = GuideList[GuideIndex++];
        Logger.Trace("Ready next guide - id: " + step.Id);
        return step;
    }
}
