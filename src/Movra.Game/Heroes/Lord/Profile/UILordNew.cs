namespace Movra.Game;

/// <summary>The lord's main screen, with buttons for all features that belong to him.</summary>
public class UILordNew : OwnProfileScreen
{
    public static void Show() => OpenWithProfile("LordNewUI");

    public override void UpdateUI()
    {
        base.UpdateUI();
        xWidget<XModelPreviewer>("lordModel").PreviewFigure(MainActorController.lordResPath);
        var level = Math.Min(Player.GetCTOController().CurLevel, ConfigManager.Table("city_level").Count);
        SetText("labLevel", $"{Text("word_ChapterDetail")} {level}");
        UpdateRedPoint("Genius", "lord.genius");
        UpdateRedPoint("ChangeName", "lord.change_name");
        UpdateRedPoint("btnMount", "lord.mount");
        UpdateRedPoint("btnSuit", "lord.suit");
        UpdateRedPoint("btnReward", CTOController.ChestRedPointKey);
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
