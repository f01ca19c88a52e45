namespace Movra.Game;

/// <summary>
/// A hero's portrait in the colour of the hero's quality, for lists of heroes. The template is "herohead".
/// </summary>
public class XHeroHead : XHeroHeadBase
{
    private const string MaskPath = "texture/mask/hero_head_mask";
    private const int TopGrade = 4;

    public XTextureWithMaterial? Bg => field ??= FindWidget<XTextureWithMaterial>("bg");

    public XTextureWithMaterial? Icon => field ??= FindWidget<XTextureWithMaterial>("heroIcon");

    public Sprite? Border => field ??= FindWidget<Sprite>("border");

    public SceneObject? Grade => field ??= Object.FindSubObject("grade");

    public SceneObject? Tick => field ??= Object.FindSubObject("tick");

    /// <param name="hero">The hero's data, which must include the hero's row in the table "hero".</param>
    /// <param name="isUnlock">Whether the player owns the hero. Otherwise the portrait is grey and has no level and
    /// stars.</param>
    /// <param name="lord_hid">The id of the hero who represents the lord. If it is empty, the hero of the player's own
    /// lord is used.</param>
    /// <param name="checkHeroInLan">Whether to show the level in another colour if the magic door has raised
    /// it.</param>
    public void SetHead(
        JsonTree hero, bool isUnlock = true, bool show_lord = false, string? lord_hid = "",
        bool show_lord_state = false, bool show_march = true, bool checkHeroInLan = true)
    {
        SetTick(false);
        SetQuality(hero.GetInt("quality"));
        Grade?.SetActive(hero.GetInt("grade") == TopGrade);
        SetPortrait(hero.GetString("icon"));
        SetGray(!isUnlock);

        var isRaised = checkHeroInLan
            && GlobalManager.main_actor?.FindMagicDoorController()?.CheckHeroIsInLan(hero.GetString("id")) > 0;
        var isLord = IsLord(hero, lord_hid);
        var showsLordState = show_lord_state && isLord;
        var stateIcon = hero.GetInt("march") == 1 && (show_march || showsLordState)
            ? MarchingIcon
            : showsLordState ? MainActorCtrl!.stateIcon : "";
        var level = $"{(isRaised ? "[27C6E8]" : "[FFE5C4]")}{Localization.Get("Lv_tips")}{hero.GetInt("lv")}[-]";
        ShowDetails(hero, isUnlock, level, show_lord && isLord, stateIcon);
    }

    /// <param name="show_head_bg">Whether to show a grey portrait of an unknown hero. Otherwise no portrait is
    /// shown.</param>
    public override void Clear(bool show_head_bg = false)
    {
        base.Clear(show_head_bg);
        SetQuality(0);
        SetPortrait(show_head_bg ? "image_huisetouxiang" : "");
        if (show_head_bg)
            Bg?.SetTextureBySpriteName("bg_heidi");
        Grade?.SetActive(false);
        LordState?.Object.SetActive(false);
    }

    public void SetTick(bool isShow) => Tick?.SetActive(isShow);

    public void SetGray(bool isGray)
    {
        Icon?.SetGray(isGray);
        Bg?.SetGray(isGray);
        Border.SetGrey(isGray);
    }

    /// <summary>Sets the colour behind and around the portrait.</summary>
    public void SetQuality(int quality)
    {
        quality = Math.Clamp(quality, 0, 6);
        Bg?.SetTextureBySpriteName($"hero_ground_{quality}");
        Border.SetSpriteName($"hero_quality_border_{quality}");
    }

    private void SetPortrait(string sprite)
    {
        Icon?.ClearTexture();
        Icon?.SetTextureBySpriteName(sprite);
        Icon?.SetMaskTexture(MaskPath);
    }
}
