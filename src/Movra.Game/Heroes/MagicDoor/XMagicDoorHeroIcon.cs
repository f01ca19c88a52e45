namespace Movra.Game;

/// <summary>One lane of the magic door: locked, for sale, empty, occupied or in cooldown.</summary>
public class XMagicDoorHeroIcon : XUIBehaviour
{
    /// <summary>
    /// The lane's data from <see cref="MagicDoorController.GetLanInfoById"/>. Setting it redraws the lane.
    /// </summary>
    [NotInTemplate]
    public JsonTree data
    {
        get;
        set
        {
            field = value;
            UpdateUI();
        }
    } = JsonTree.Empty;

    private static HeroController Heroes => GlobalManager.main_actor!.GetHeroController();

    private static MagicDoorController Door => GlobalManager.main_actor!.GetMagicDoorController();

    private string Lane => data.GetString(MagicDoorController.LAN_ID);

    private int Remaining => data.GetInt("time") - TimeMgr.instance.GetTimeStamp();

    public void UpdateUI()
    {
        var type = data.GetString("type");
        var countdown = xWidget<XCountdown>("label_countDown");
        Object.Name = Lane;
        Object.SetActive("btn_lock", type == MagicDoorController.S_LAN_TYPE_LOCK);
        Object.SetActive("btn_unlock", type == MagicDoorController.S_LAN_TYPE_UNLOCK);
        Object.SetActive("btn_add", type == MagicDoorController.S_LAN_TYPE_NO_HERO);
        Object.SetActive("label_countDown", Remaining >= 1);
        countdown.StopCountDown();
        if (Remaining >= 1)
            countdown.StartCountdown(Remaining, () => data = Door.GetLanInfoById(Lane));
        SetHeroInfo(type == MagicDoorController.S_LAN_TYPE_HAVE_HERO ? Heroes.GetHeroByID(data.GetString("id")) : null);
    }

    public void SetHeroInfo(JsonTree? hero)
    {
        var head = xWidget<XHeroHead>("vb");
        if (hero is null)
            head.Clear();
        else
            head.SetHead(hero, show_lord: true, show_lord_state: true);
        // All lanes have the same frame, whatever the hero's quality.
        head.SetQuality(0);
        Object.SetActive("Container_maxLv",
            hero is not null && hero.GetInt("lv") >= Heroes.GetHeroMaxGradeQualityStarLevel(hero));
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btn_add").SetListener(ChooseHero);
        xButton("btn_lock").SetListener(static () => UIMgr.instance.ShowMessage("msg_magicGate_tips_1"));
        xButton("btn_unlock").SetListener(static () => Door.UnlockLan("RUNE"));
        xSubObject("vb").SetListener(OnHeadClick);
    }

    private void ChooseHero()
    {
        if (Heroes.ownHero.Keys.Any(static id => Door.CheckHeroIsInLan(id) == 0 && !Door.CheckHeroIsStronge(id)))
            UIHeroSelect.Show(data, UIHeroSelect.EntryType.MagicDoor);
        else
            UIMgr.instance.ShowMessage("choose_hero_tip1");
    }

    private void OnHeadClick()
    {
        var (lane, end) = (Lane, data.GetInt("time"));
        if (Remaining > 0)
            UIBuyItemMessageBox.Show("D", Price(),
                Localization.Get("msg_magicGate_tips_4"), _ => Door.CleanHeroSlotTime(lane), priceNow: Price);
        else if (data.GetString("id") is { Length: > 0 } hero)
            UIHeroUpgradeInMagicDoor.Show(
                JsonTree.Create("heroId", hero, "type", UIHeroUpgradeInMagicDoor.Leave, "LAN_ID", lane));

        int Price() => GlobalManager.main_actor!.GetZubItemController()
            .GetNeedDiamond("T", end - TimeMgr.instance.GetTimeStamp());
    }
}
