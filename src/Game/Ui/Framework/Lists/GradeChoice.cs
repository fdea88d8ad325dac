namespace OVMod.UI;

/// <summary>Chooses things of a list by grade. Only those count that are free and that nothing has been put into; the list tells which.</summary>
public static class GradeChoice
{
    /// <summary>How many things can be chosen at once.</summary>
    public static int Limit => Configure.Instance.GetInteger("GRADE_SELECTION", 0);

    /// <summary>Whether there is anything, and all of it is chosen.</summary>
    public static bool IsWhole<T>(IReadOnlyCollection<T> things, Func<T, bool> isChosen) => things.Count > 0 && things.All(isChosen);

    /// <summary>
    /// Brings each grade into the wanted state; index 0 stands for grade 1. A grade that is not wanted and not wholly chosen
    /// stays as it is, so that what was chosen or left out by hand is kept.
    /// </summary>
    /// <param name="room">How many more things can be chosen</param>
    /// <param name="nothingId">The notice when a wanted grade has nothing</param>
    /// <param name="fullId">The notice when the limit leaves something out</param>
    public static void Apply<T>(bool[] wanted, Func<uint, List<T>> thingsOf, Func<T, bool> isChosen, Action<T, bool> choose, int room, string nothingId, string fullId)
    {
        var isFull = false;
        for (var grade = 1u; grade <= wanted.Length; grade++)
        {
            var (things, isWanted) = (thingsOf(grade), wanted[grade - 1]);
            if (isWanted == IsWhole(things, isChosen))
                continue;
            if (isWanted && things.Count == 0)
                DialogManager.Notice(nothingId);
            foreach (var thing in things.Where(thing => isChosen(thing) != isWanted))
            {
                if (isWanted && room <= 0)
                {
                    isFull = true;
                    break;
                }
                choose(thing, isWanted);
                room += isWanted ? -1 : 1;
            }
        }
        if (isFull)
            DialogManager.Notice(fullId);
    }
}
