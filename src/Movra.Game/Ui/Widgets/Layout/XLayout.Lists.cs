namespace Movra.Game;

// Methods that add lists of items, prices and rewards.
public partial class XLayout
{
    /// <summary>A light red that is readable on dark backgrounds.</summary>
    private static readonly Color s_red = new(1, 0.42f, 0.34f);

    public XLayout AddItemList(IReadOnlyList<ID_Count> item_list, int columns) =>
        AddItemList(item_list, "viewbox_list_style", columns);

    /// <param name="item_list">Item ids and counts, alternating.</param>
    public XLayout AddItemList(List<string> item_list, int columns) =>
        AddItemList(JsonTree.ToID_CountArray(item_list), columns);

    /// <param name="widget_style">The key under which the style names the list's template.</param>
    public XLayout AddItemList(List<string> item_list, string widget_style, int columns) =>
        AddItemList(JsonTree.ToID_CountArray(item_list), widget_style, columns);

    public XLayout AddEnchantList(IReadOnlyList<ID_Count> item_list, int columns) =>
        AddItemList(item_list, "viewbox_list_100", columns);

    /// <summary>Adds a list of items that the player has received.</summary>
    public XLayout AddGetItemList(IReadOnlyList<ID_Count> item_list)
    {
        AddGetViewboxList("get_viewbox_list_style", out var list);
        list?.SetItemList(item_list);
        __Layout();
        return this;
    }

    /// <summary>Adds the required items with their numbers.</summary>
    /// <returns>Whether the player has enough of each item.</returns>
    public bool AddItemNeedList(IReadOnlyList<ID_Count> items)
    {
        var row = AddHorizontal();
        var isEnough = true;
        foreach (var requirement in items)
        {
            if (requirement.count <= 0)
                continue;
            row.AddWidget("item_need_style", out var widget);
            if (widget?.Object.GetComponentInChildren<XItemNeed>() is { } itemNeed)
            {
                itemNeed.item_id = requirement.id;
                itemNeed.need_count = requirement.count;
            }
            isEnough &= XItemNeed.GetOwnedCount(requirement.id) >= requirement.count;
        }
        row.__Layout();
        return isEnough;
    }

    public bool AddItemNeedList(List<string> item_list) => AddItemNeedList(JsonTree.ToID_CountArray(item_list));

    /// <param name="style">The key under which the style names the row's template.</param>
    /// <returns>Whether the player has enough diamonds.</returns>
    public bool AddDiamondNeed(int count, string style)
    {
        var isEnough = GetOwned("diamond") >= count;
        if (AddPrice(count, style, "Icon_diamond")?.Object.GetComponentInChildren<Label>() is { } label)
            label.Color = isEnough ? Color.White : s_red;
        return isEnough;
    }

    /// <param name="style">The key under which the style names the row's template.</param>
    /// <returns>Whether the player has enough money.</returns>
    public bool AddMoneyNeed(int count, string style)
    {
        if (AddPrice(count, style, "Icon_coin") is { } widget)
            widget.Object.CheckAddComponent<XMoneyNeed>().SetMoneyCount(count);
        return GetOwned("money") >= count;
    }

    /// <summary>Adds a row for each currency and resource of a reward, and a list of its items.</summary>
    public XLayout AddRewards(JsonTree? reward)
    {
        if (reward is null)
            return this;
        Add("exp", AddExp);
        Add("money", AddMoney);
        Add("diamond", count => AddDiamond(count, MoneyStyle));
        Add("ti", AddTi);
        Add("alu", AddAlu);
        Add("oil", AddOil);
        Add("steel", AddSteel);
        Add("honor", AddHonor);
        Add("energy", AddEnergy);
        Add("stamina", AddStamina);
        Add("e_medal", AddEMedal);
        if (reward.GetStringList("item_list") is { Count: > 0 } items)
            AddItemList(items, 0);
        Add("union_score", AddUnionScore);
        Add("wood", AddWood);
        Add("water", AddWater);
        Add("crystal", AddCrystal);
        return this;

        void Add(string key, Func<int, XLayout> add)
        {
            if (reward.GetInt(key) is var count and not 0)
                add(count);
        }
    }

    /// <summary>Adds a table of a reward's resources.</summary>
    public XLayout AddResourceRewards(JsonTree? reward, int columns)
    {
        if (reward is null || reward.Count == 0)
            return this;
        AddWidget("resource_list", out var listWidget);
        if (listWidget?.Object.GetComponentInChildren<XList>() is not { } list)
            return this;
        list.m_columns = columns;
        list.Clear();
        foreach (var key in (ReadOnlySpan<string>)["diamond", "stamina", "money", "steel", "oil", "alu", "ti"])
        {
            if (reward.GetInt(key) is not (var count and not 0))
                continue;
            var isCurrency = key is "diamond" or "stamina";
            var text = isCurrency
                ? count.ToString(CultureInfo.InvariantCulture)
                : LocalizationMgr.FormatNumberByResource(count);
            ShowAmount(list.AddElement(false), (isCurrency ? "Icon_" : "res_") + key, " X " + text);
        }
        list.Layout(false);
        __Layout();
        return this;
    }

    private static int GetOwned(string path) => GlobalManager.main_actor?.FindPropController()?.GetInt(path) ?? 0;

    private XLayout AddItemList(IReadOnlyList<ID_Count> item_list, string widget_style, int columns)
    {
        AddViewboxList(widget_style, out var list);
        list?.SetItemList(item_list, true, columns);
        __Layout();
        return this;
    }

    private Widget? AddPrice(int count, string style, string icon)
    {
        var row = AddHorizontal();
        row.AddWidget(style, out var widget);
        ShowAmount(widget, icon, count.ToString(CultureInfo.InvariantCulture));
        row.__Layout();
        return widget;
    }
}
