namespace Movra.Game;

/// <summary>Lists stamina items. One of them can be bought a few times a day, at a rising price.</summary>
public class UIUseStamina : RefillScreen
{
    private const int ItemType = 34;
    private const string PurchasableItem = "PW2";

    private bool m_couldClaimStamina;

    private static int MaxPurchases =>
        Lord.vip_level == 0
            ? 1
            : ConfigManager.Row("payment_vip_effect", $"{Lord.vip_level}").GetInt("vip_effect.power_time");

    private static int RemainingPurchases => MaxPurchases - Lord.p_i_num;

    private static bool CanClaimFreeStamina => Player.GetZubActivityController().CanClaimStamina;

    public static void Show() => Open("UseStaminaUI");

    /// <summary>Returns the price of the next purchase, or -1 if no more are allowed.</summary>
    public static int GetDiamond(string itemId, int alreadyBuyTimes, int remainBuyTimes) => remainBuyTimes <= 0
        ? -1
        : ConfigManager.Table("lord_power_price").SubTrees().Select(tier => tier.Row.SubTree("item_price." + itemId))
            .FirstOrDefault(price => price.GetInt("num") > alreadyBuyTimes)?.GetInt("price") ?? -1;

    protected override void DrawHeader()
    {
        SetText("BuyTimes", NameValue("purchase_today", NumberFormat.Fraction(RemainingPurchases, MaxPurchases)));
        m_couldClaimStamina = CanClaimFreeStamina;
        SetText("CurStamina", $"{Lord.stamina}/{MainActorController.MaxStamina}");
    }

    protected override IEnumerable<RefillOption> GetOptions() =>
        (from item in City.GetItemListByType(ItemType)
            let offer = CreateItemOption(item, id => Use(id, item.GetInt("effect.P")))
            where offer.Use is not null || offer.Item == PurchasableItem
            select offer with { Price = GetDiamond(offer.Item, Lord.p_i_num, RemainingPurchases), Buy = Buy })
            .Prepend(CreateFreeStaminaOption());

    protected override void OnStart()
    {
        base.OnStart();
        m_waitInterval = 1;
        StartSmartUpdate();
        OnTap("QuestionBtn", static () => UIRule.Show(RULE_TYPE.USE_STAMINA,
            string.Join('\n', Enumerable.Range(1, 3).Select(static n => Text($"pB_tips{n}", MaxPurchases))),
                "word_ruleDescription"));
    }

    /// <summary>Redraws the screen when free stamina becomes available or unavailable.</summary>
    protected override void SmartUpdate()
    {
        if (m_couldClaimStamina != CanClaimFreeStamina)
            RefreshView();
    }

    /// <summary>
    /// Creates the row for free stamina, which can be claimed at certain hours. The hours are shown in the player's
    /// local time.
    /// </summary>
    private static RefillOption CreateFreeStaminaOption()
    {
        var activities = Player.GetZubActivityController();
        var clientOffset =
            TimeSpan.FromMinutes(TimeMgr.instance.GetClientUtcOffset() - TimeMgr.instance.utcOffsetServer);
        var hours = string.Join(", ",
            activities.StaminaHours.Select(window => $"{ToLocalTime(window.Start)} - {ToLocalTime(window.End)}"));
        return new RefillOption(
            "item_stamina", Text("stamina_meal"), hours,
            CanClaimFreeStamina ? () => activities.GetDailyStamina(null) : null) { ButtonTextKey = "word_receive",
                IsSprite = true };

        string ToLocalTime(TimeSpan hour) =>
            TimeOnly.MinValue.Add(hour + clientOffset).ToString("HH:mm", CultureInfo.InvariantCulture);
    }

    private static void Use(string id, int staminaPerItem)
    {
        var owned = Items.GetItemCount(id);
        var needed = Math.Min(owned,
            (int)MathF.Ceiling((float)(MainActorController.MaxStamina - Lord.stamina) / staminaPerItem));
        UIUseItems.ShowUI(id, owned, needed, false,
            choice => City.AddLordStamina(id, 0, choice.GetInt("useNum"), false, null));
    }

    private static void Buy()
    {
        if (RemainingPurchases < 1)
            ShowMessage("msg_code_804");
        else
            City.AddLordStamina(PurchasableItem, 1, 1, true, null);
    }
}
