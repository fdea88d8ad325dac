using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Gallery;

public sealed class HangarChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["hangar-immediate"] = (game, _) =>
        {
            game.Play("run 1", "gone HANGAR_DIALOG/TopNavigationBar 0", "click Recruit", "wait CHARACTER_INFO_DIALOG");
            Assert.False(CharacterInfoDialog.Current!.IsAssignedTeam);
            game.Play("run 1", "key Escape", "gone CHARACTER_INFO_DIALOG");
            HangarDialog.Instance!.OnSelectedTutorialEquipWeapon();
            Assert.Equal(2, CharacterInfoDialog.Current!.TeamSlot);
        },
        ["hangar-team-choice"] = (game, _) =>
        {
            game.Play("run 1", "wait Team1/Out", "gone Team2/Out 0");
            Assert.Equal(1, Loop.FindFirst<SelectTeamDialog>()!.Team!.Index);
        },
        ["hangar-unit-rows"] = (game, _) =>
        {
            game.Play("expect Grid1 \"Lynx\"", "gone Grid2 0", "run 1", "click Choice2", "wait Choice2/Chosen", "gone Choice0/Chosen 0", "expect Skins \"Yard Colours\"");
            Assert.Equal(1, Loop.FindFirst<CharGridElement>()!.Node.Parent!.Find("Life")!.Get<ProgressBar>()!.Value, 0.01f);
        },
    };
}
