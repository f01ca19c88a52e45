namespace Movra.Game;

/// <summary>The lord in his hall, and the ways to all that is his.</summary>
public class UILordNew : OwnProfileScreen
{
    public static void Show() => OpenWithProfile("LordNewUI");

    public override void UpdateUI()
    {
        base.UpdateUI();
        xWidget<XModelPreviewer>("lordModel").ShowInHall(MainActorController.lordResPath);
        SetText("labLevel", $"{Text("word_ChapterDetail")} {Player.GetCTOController().CurLevel}");
        Mark("Genius", "lord.genius");
        Mark("ChangeName", "lord.change_name");
        Mark("btnMount", "lord.mount");
        Mark("btnSuit", "lord.suit");
        Mark("btnReward", CTOController.ChestsNode);
        xSubObject("btnEquip")
            .SetGuidePoint(RedPoints.IsNeedHandle("lord.equip") || RedPoints.IsNeedHandle("lord.gem"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btnEquip", UILordInfo.Show);
        OnTap("btnMount", UIMount.Show);
        OnTap("btnSuit", UILordSuit.Show);
        OnTap("btnSkin", UISkin.Show);
        OnTap("btnReward", UILevelReward.Show);
        OnTap("btnBattle", () =>
        {
            Player.GetCTOController().EnterScene();
            CloseUI();
        });
    }
}
