namespace Movra.Game;

/// <summary>
/// Base class of the two screens about the player's own lord. Shows names, flag, power, experience, and the hallow
/// (treasure) that the lord holds.
/// </summary>
public abstract class OwnProfileScreen : LordScreen
{
    private const string Hallows = "HALLOWS";
    private const int LordFlagType = 2;

    private LordState m_last_state;
    private int _shownPower;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_last_state = Lord.state;
        UpdateUI();
    }

    public virtual void UpdateUI()
    {
        xWidget<XPlayerName>("lordName").SetSelfName();
        SetText("lordNickName", Markup.Escape(Lord.lordNickName));
        SetActive("lordNickName", Lord.lordNickName.Length > 0);
        UpdatePower();
        UpdateLordExp();
        UpdateNationalFlag();
        var hallow = Features.CheckFeatureIsUnlock(Hallows) ? Player.GetHallowrController().getCurHallow() : null;
        SetSprite("btn_hallow/icon", hallow?.GetString("hallow_id") ?? "btn_chaojishengqi");
    }

    /// <summary>Reloads the profile from the server, at most once per frame.</summary>
    public void UpdateLordData() => NextFrameOnce(nameof(UpdateLordData), static _ => Lord.ViewLordInfo(null));

    /// <summary>Reloads the profile from the server, then opens a screen.</summary>
    protected static void OpenWithProfile(string screen) => Lord.ViewLordInfo(reply => Open(screen, "lordData", reply));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Genius", static () => UILordTech.Show(""));
        OnTap("Property", static () => UILordMainInfoView.Show("Attr"));
        OnTap("setFlag", static () => UIStrongestUnionNationalFlag.Show(LordFlagType));
        OnTap("nationalFlag", static () => UIStrongestUnionNationalFlag.Show(LordFlagType));
        OnTap("LordExp/add", UIUseLordExpItems.Show);
        OnTap("ChangeName", UIChangeLordName.Show);
        OnTap("LordChange", ChangeHero);
        OnTap("btn_hallow", static () =>
        {
            if (CheckUnlocked(Hallows))
                UIHallow.Show();
        });
        RedrawOn(UpdateUI, "lord", "bagView", "last_energy", "Rideview");
        RedrawOnRedPoints(UpdateUI, "lord");
        Store.SetPropertyChangeEventListener("lord.lordState", this, _ => OnStateChanged());
    }

    /// <summary>Updates the badge of a button.</summary>
    protected void UpdateRedPoint(string button, string redPointKey) =>
        xSubObject(button).SetGuidePoint(RedPoints.IsNeedHandle(redPointKey));

    private static void ChangeHero()
    {
        if (Lord.state is LordState.LORD_STATE_MARCH or LordState.LORD_STATE_SHELTER)
            ShowMessage("msg_lord_cant_change");
        else
            UILordHeroChange.Show();
    }

    private void OnStateChanged()
    {
        if (IsRunning && Lord.state != m_last_state)
            UpdateLordData();
        m_last_state = Lord.state;
    }

    private void UpdatePower()
    {
        if (_shownPower != Lord.sword)
            xWidget<XCounter>("powerValue").StartCount(_shownPower, Lord.sword, _shownPower == 0 ? 0.5f : 1);
        _shownPower = Lord.sword;
    }

    private void UpdateLordExp()
    {
        var bar = xSubObject("LordExp");
        var hasItems = Items.GetBagItemsByType((int)enItemType.LORD_EXP).Count > 0;
        bar.ShowExperience(Lord);
        bar.SetActive("add", hasItems || Lord.level < Lord.maxLv);
        bar.SetActive("point", hasItems);
        if (hasItems)
            bar.SetActive("OverExp", false);
    }

    private void UpdateNationalFlag()
    {
        var code = Lord.CountryCode;
        SetActive("setFlag", code.Length == 0);
        SetActive("nationalFlag", code.Length > 0);
        if (code.Length > 0)
            xButton("nationalFlag").SetButtonSpriteName("flag_" + code);
    }
}
