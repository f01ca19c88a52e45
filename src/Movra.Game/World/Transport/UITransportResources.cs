namespace Movra.Game;

/// <summary>Lets the player choose the resources to send to an ally.</summary>
public class UITransportResources : WorldScreen
{
    private const int MinCastleLevelWithoutReserve = 15, DefaultLimit = 300;

    private static readonly string[] s_resources = ["R", "S", "W", "G"];

    private readonly OrderedDictionary<string, XNumSelectProcessBar> m_selectors = [];

    private JsonTree data => Args.GetSubJsonTree("data") ?? JsonTree.Empty;

    private static JsonTree Market => City.GetCurBuildingCfg(EnumBuildName.Institute) ?? JsonTree.Empty;

    private static int transportResLimit => Market.GetInt("effect_show.transport_limit", DefaultLimit);

    private static float TaxRate => Market.GetFloat("effect.tax_rate");

    private int selectTotal => m_selectors.Values.Sum(amount => amount.curNum);

    /// <param name="data">The details of the ally's castle.</param>
    /// <param name="cb">Receives the chosen "resources" and sends them.</param>
    public static void Show(JsonTree data, UIEventCallback? cb)
    {
        if (Market.IsEmpty)
            ShowMessage("transport_needs_institute");
        else if (CheckFreeMarch())
            Open("TransportResourcesUI", "data", data, "cb", cb);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Listen("OnRemoveGroup", CloseUI);
        RedrawOn(UpdateAvailable, "user_info.score");
        OnTap("TipsBtn", static () => UIRule.Show(RULE_TYPE.COMMON, Text("transport_tips2"), "word_ruleDescription"));
        OnTap("TransportBtn", () =>
        {
            if (Args.GetUIEventCallback("cb") is not { } send || !Check(selectTotal > 0, "msg_transport_nothing"))
                return;
            send(JsonTree.Create(
                "resources", m_selectors.Select(good => JsonTree.Create("k", good.Key, "v", good.Value.curNum))
                    .ToList()));
            CloseUI();
        });
    }

    protected override void Draw()
    {
        m_selectors.Clear();
        List("list").Fill(s_resources, (row, code) =>
        {
            var amount = row.SetUpCountSelector();
            row.Name = code;
            row.GetWidget<Sprite>("ResIcon").SetSpriteName(code);
            row.SetText("ResName", Text(ConfigManager.Table("item").GetString(code + ".name")));
            row.SetText("Available", LocalizationMgr.FormatNumberByResource(Available(code)));
            amount.SetNum(int.CreateSaturating(Available(code)), XNumSelectProcessBar.NumDisplayFormat.Num,
                () => OnAmountChanged(amount));
            m_selectors[code] = amount;
            amount.SetNum(0);
        });
        DrawPortrait(Object, "HeadIcon", data.GetString("mapCityDetail.head"));
        SetSprite("PlayerGuildOrderIcon", ZubUnionController.GetUnionDutyIcon(data.GetInt("mapCityDetail.guildOrder")));
        SetText("PlayerName", Markup.Escape(data.GetString("mapCityDetail.name")));
        SetText("ResTransportRatio", Text("transport_function_2", Market.GetString("effect_show.tax_rate")));
        SetText("TransportTime",
            FormatDuration(TravelSeconds(data, data.GetInt("distance"), MARCH_TP.MARCH_TP_TRANSPORT)));
        SetText("TransportSpeed", Text("teleport_function_60", FormatPercent(Buffs.GetBuffValue("10_spd_transport"))));
    }

    private static long Available(string code) =>
        Math.Max(0, Store.GetInt64("user_info.score." + code) - GetReserve(code));

    private void UpdateAvailable()
    {
        foreach (var (code, amount) in m_selectors)
        {
            xSubObject("list/" + code).SetText("Available", LocalizationMgr.FormatNumberByResource(Available(code)));
            amount.SetMax(int.CreateSaturating(Available(code)));
        }
    }

    /// <summary>Returns how much of a resource has to stay in the city.</summary>
    private static long GetReserve(string code) =>
        City.castleLevel >= MinCastleLevelWithoutReserve ? 0 : City.GetShelteredRes(code);

    private void OnAmountChanged(XNumSelectProcessBar changed)
    {
        var maxTotal = MarchRule.MaxTransportLoad(transportResLimit, TaxRate);
        var maxAmount = maxTotal - m_selectors.Values.Where(other => other != changed).Sum(other => other.curNum);
        if (changed.curNum > maxAmount)
        {
            if (!UIAutoHiddenMessage.IsShowingMessage)
                ShowMessage(Localization.Join(
                    Text("msg_code_109"), Text("transport_full", NumberFormat.Grouped(transportResLimit))));
            changed.SetNum(maxAmount);
            return;
        }
        foreach (var amount in m_selectors.Values)
            amount.SetMaxIncrease(maxTotal - selectTotal);
        var tax = (int)MathF.Round(TaxRate * selectTotal);
        SetText("ResChange", NumberFormat.Fraction(selectTotal - tax, transportResLimit));
        SetText("TransportRate", tax);
    }
}
