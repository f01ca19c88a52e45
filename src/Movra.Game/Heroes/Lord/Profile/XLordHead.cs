namespace Movra.Game;

/// <summary>
/// The lord's portrait with level and energy. A click opens the lord's screen or, if he is dead or captured, the screen
/// for his rescue.
/// </summary>
public class XLordHead : XUIBehaviour
{
    private const int Dead = 4;
    private const int Imprisoned = 5;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static MainActorController Lord => Player.GetMainActorController();

    private static int State => Player.GetPropController().GetInt("lord.lordState");

    private static bool IsDeadOrCaptured => State is Dead or Imprisoned;

    public void UpdateLordIcon()
    {
        Object.SetListener(static () =>
        {
            if (IsDeadOrCaptured && Player.GetFeatureController().CheckFeatureIsUnlock("LORD"))
                UILordInfo.Show();
            else
                UIFunctionButton.OpenWindow("LORD", null);
        });
        if (FindWidget<Picture>("head") is { } portrait)
            Lord.ShowPortrait(portrait);
        FindChild("LordPrisonBg")?.SetActive(IsDeadOrCaptured);
        if (IsDeadOrCaptured)
            xWidget<Sprite>("LordPrisonBg").SetSpriteName(State == Dead ? "image_siwang" : "touxiangqiumen");
        UpdateProgress();
        UpdateLevel();
        UpdateLordRedNum();
    }

    /// <summary>Updates the ring around the portrait, which shows the lord's energy.</summary>
    public void UpdateProgress() =>
        FindWidget<XSmoothCircleSliderBar>("Rage")?.SetTargetValue((float)Lord.energy / Math.Max(1, Lord.maxEnergy));

    public void UpdateLevel() => FindWidget<Label>("Level").SetInt(Lord.level);

    /// <summary>
    /// Shows a badge if there are items that give the lord experience, or if any of the lord's features has a badge.
    /// Badges for free gem slots don't count.
    /// </summary>
    public void UpdateLordRedNum() => Object.SetGuidePoint(Player.GetFeatureController().CheckFeatureIsUnlock("LORD")
        && (Player.GetZubItemController().GetBagItemsByType((int)enItemType.LORD_EXP).Count > 0
            || Player.GetGuideController().IsNeedHandle("lord", "lord.gem.inlay")));

    protected override void OnStart()
    {
        base.OnStart();
        Player.GetGuideController().SetEventListener("lord", this,
            _ => NextFrameOnce(nameof(UpdateLordRedNum), _ => UpdateLordRedNum()));
        Player.GetPropController().SetPropertyChangeEventListener("bagView", this, _ => UpdateLordRedNum());
        Player.GetPropController().SetPropertyChangeEventListener("last_energy", this, _ => UpdateProgress());
        foreach (var path in (ReadOnlySpan<string>)["lord.head", "lord.p_head"])
            Player.GetPropController().SetPropertyChangeEventListener(path, this, _ => UpdateLordIcon());
        UpdateLordIcon();
    }
}
