namespace Movra.Game;

/// <summary>
/// Base of the hero portraits. It shows the level, the stars, the kind of soldiers, and icons for the lord's hero and
/// for marching heroes.
/// </summary>
public abstract class XHeroHeadBase : XUIBehaviour
{
    protected const string MarchingIcon = "toplay_icon";

    private bool m_showStar = true;

    public Sprite? HeroType => field ??= FindWidget<Sprite>("heroType");

    public Sprite? Lord => field ??= FindWidget<Sprite>("lord");

    public Sprite? LordState => field ??= FindWidget<Sprite>("lord_state");

    public SceneObject? LvBg => field ??= Object.FindSubObject("lvBg");

    public Label? LvLabel => field ??= FindWidget<Label>("lvLab");

    public MainActorController? MainActorCtrl => GlobalManager.main_actor?.FindMainActorController();

    /// <summary>
    /// Whether <see cref="SetStar"/> may show stars. SetHead overwrites this value: only heroes that the player owns
    /// show stars.
    /// </summary>
    [NotInTemplate]
    public bool ShowStar
    {
        set => m_showStar = value;
    }

    public void SetStar(int star)
    {
        if (Object.FindSubObject("Star") is not { } stars)
            return;
        stars.SetActive(star >= 1 && m_showStar);
        if (stars.ActiveSelf)
            stars.GetComponent<XList>()?.Resize(star);
    }

    public void SetBg(string spriteName) => FindWidget<Sprite>("bg").SetSpriteName(spriteName);

    public virtual void Clear(bool show_head_bg = false)
    {
        HeroType.SetSpriteName("");
        FindChild("typeBg")?.SetActive(false);
        LvBg?.SetActive(false);
        LvLabel?.Text = "";
        SetStar(0);
        Lord?.Object.SetActive(false);
    }

    /// <param name="lord_hid">The id of the hero who represents the lord. If it is empty, the hero of the player's own
    /// lord is used.</param>
    protected bool IsLord(JsonTree hero, string? lord_hid) =>
        hero.GetString("id") == (string.IsNullOrEmpty(lord_hid) ? MainActorCtrl?.lordHero : lord_hid);

    /// <param name="stateIcon">The icon of the hero's current activity; empty for none.</param>
    protected void ShowDetails(JsonTree hero, bool isUnlock, string level, bool isLord, string stateIcon)
    {
        var hasLevel = isUnlock && hero.GetInt("lv") > 0;
        m_showStar = isUnlock;
        SetStar(hero.GetInt("star"));
        FindChild("typeBg")?.SetActive(true);
        HeroType.SetSpriteName(HeroController.GetHeroSoliderTypeIcon(hero.GetInt("soldier_type")));
        LvBg?.SetActive(hasLevel);
        LvLabel?.Object.SetActive(hasLevel);
        LvLabel?.Text = level;
        Lord?.Object.SetActive(isLord);
        LordState?.Object.SetActive(stateIcon.Length > 0);
        LordState.SetSpriteName(stateIcon);
    }
}
