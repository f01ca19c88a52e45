namespace Movra.Game;

/// <summary>A slot of the magic door: locked, for sale, empty, occupied or in cooldown.</summary>
public class XMagicDoorHeroIcon : XUIBehaviour
{
    /// <summary>
    /// The slot's data from <see cref="MagicDoorController.GetLanInfoById"/>. Setting it redraws the slot.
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

    private string SlotId => data.GetString(MagicDoorController.LAN_ID);

    private int RemainingSeconds => data.GetInt("time") - TimeMgr.instance.GetTimeStamp();

    public void UpdateUI()
    {
        var type = data.GetString("type");
        var countdown = xWidget<XCountdown>("label_countDown");
        Object.Name = SlotId;
        Object.SetActive("btn_lock", type == MagicDoorController.S_LAN_TYPE_LOCK);
        Object.SetActive("btn_unlock", type == MagicDoorController.S_LAN_TYPE_UNLOCK);
        Object.SetActive("btn_add", type == MagicDoorController.S_LAN_TYPE_NO_HERO);
        Object.SetActive("label_countDown", RemainingSeconds >= 1);
        countdown.StopCountDown();
        if (RemainingSeconds >= 1)
            countdown.StartCountdown(RemainingSeconds, () => data = Door.GetLanInfoById(SlotId));
        SetHeroInfo(type == MagicDoorController.S_LAN_TYPE_HAVE_HERO ? Heroes.GetHeroByID(data.GetString("id")) : null);
    }

    public void SetHeroInfo(JsonTree? hero)
    {
        var portrait = xWidget<XHeroHead>("vb");
        if (hero is null)
            portrait.Clear();
        else
            portrait.SetHead(hero, show_lord: true, show_lord_state: true);
        // Shows the same frame for all heroes, whatever their quality.
        portrait.SetQuality(0);
        Object.SetActive("Container_maxLv",
            hero is not null && hero.GetInt("lv") >= Heroes.GetHeroMaxGradeQualityStarLevel(hero));
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btn_add").SetListener(ChooseHero);
        xButton("btn_lock").SetListener(static () => UIMgr.instance.ShowMessage("msg_magicGate_tips_1"));
        xButton("btn_unlock").SetListener(static () => Door.UnlockLan("RUNE"));
        xSubObject("vb").SetListener(OnPortraitClick);
    }

    private void ChooseHero()
    {
        if (Heroes.ownHero.Keys.Any(static id => Door.CheckHeroIsInLan(id) == 0 && !Door.CheckHeroIsStronge(id)))
            UIHeroSelect.Show(data, UIHeroSelect.EntryType.MagicDoor);
        else
            UIMgr.instance.ShowMessage("choose_hero_tip1");
    }

    private void OnPortraitClick()
    {
        var (slotId, cooldownEnd) = (SlotId, data.GetInt("time"));
        if (RemainingSeconds > 0)
            UIBuyItemMessageBox.Show("D", Price(),
                Localization.Get("msg_magicGate_tips_4"), _ => Door.CleanHeroSlotTime(slotId), priceNow: Price);
        else if (data.GetString("id") is { Length: > 0 } hero)
            UIHeroUpgradeInMagicDoor.Show(
                JsonTree.Create("heroId", hero, "type", UIHeroUpgradeInMagicDoor.Leave, "LAN_ID", slotId));

        int Price() => GlobalManager.main_actor!.GetZubItemController()
            .GetNeedDiamond("T", cooldownEnd - TimeMgr.instance.GetTimeStamp());
    }
}
