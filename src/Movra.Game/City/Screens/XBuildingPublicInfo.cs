namespace Movra.Game;

/// <summary>
/// Shows what the next level of a building requires, costs and adds. Each requirement has a row with a button that
/// leads to whatever is missing.
/// </summary>
[UsesTemplate("cssRoot/effect_line")]
public partial class XBuildingPublicInfo : XUIBehaviour
{
    private const string EnoughColor = "[3C8A2C]";
    private const string UnmetColor = "[C83B3B]";
    private const string MetSprite = "image_dui";

    private readonly List<SceneObject> m_not_completl_condition_list = [];

    /// <summary>The missing amount of each resource.</summary>
    [NotInTemplate]
    public JsonTree dRes { get; private set; } = new();

    /// <summary>The missing number of each item.</summary>
    [NotInTemplate]
    public JsonTree dItem { get; private set; } = new();

    /// <summary>
    /// Index of the row to highlight if the player taps the upgrade button too early; -1 if all conditions are met.
    /// </summary>
    [NotInTemplate]
    public int redIndex { get; private set; } = -1;

    /// <summary>Whether the row at <see cref="redIndex"/> is about a resource.</summary>
    [NotInTemplate]
    public bool redRes { get; private set; }

    /// <summary>
    /// Whether the player can pay diamonds to get the next level at once. Diamonds replace missing resources and items,
    /// but not a free builder, the lord's level or another building.
    /// </summary>
    [NotInTemplate]
    public bool canDiamondSpeedUp { get; private set; }

    private static int Now => TimeMgr.instance.GetTimeStamp();

    private static SceneObject Player => GlobalManager.main_actor!;

    private static MainActorController Lord => Player.GetMainActorController();

    private ZubBuffController Buffs => field ??= Player.GetZubBuffController();

    /// <summary>The factor by which a login bonus multiplies construction costs and times; 1 without a bonus.</summary>
    private float LoginBonusFactor =>
        Buffs.GetLoginBuff(BuffKeys.LOGIN_SPD_BUILD_RES) is not 0 and var share ? share : 1;

    /// <summary>Fills a list with the conditions for a level and stores which of them aren't met.</summary>
    /// <param name="uiName">The name of another screen to close when a row's button leads the player to a
    /// building.</param>
    /// <param name="cb">Called when the conditions must be shown again.</param>
    public void ShowConditionsList(
        XList list, int nextLevel, string buildingType, string slotId, ZubCityController zubCityCtrl, string uiName,
        StdCallbackFunc cb)
    {
        dRes = new JsonTree();
        (redIndex, redRes, canDiamondSpeedUp) = (-1, false, true);
        m_not_completl_condition_list.Clear();
        var lastIndex = -1;
        switch (zubCityCtrl.GetIdleBuildingQueue())
        {
            case 0:
                foreach (var queue in zubCityCtrl.BuildingQueueList.Values.OfType<JsonTree>().ToList())
                    lastIndex = AddQueueCondition(list, slotId, cb, lastIndex, queue);
                if (zubCityCtrl.CanBuyBuildQueue)
                    AddCanBuyQueue(list, cb, ref lastIndex);
                break;
            case 2:
                lastIndex++;
                AddBuyingQueue(list, zubCityCtrl.GetBuildQueueData(2)!, cb);
                break;
        }
        if (ZubCityController.GetBuildingCfg(buildingType, nextLevel) is { } levelRow)
        {
            lastIndex = AddLordLevel(list, levelRow.GetInt("lord_lv"), lastIndex);
            lastIndex =
                ShowBuildCondition(levelRow.GetSubJsonTree("need_build") ?? JsonTree.Empty, list, lastIndex, uiName,
                zubCityCtrl);
            lastIndex = AddResources(list, levelRow.GetSubJsonTree("need_res") ?? JsonTree.Empty, lastIndex);
            dItem = new JsonTree();
            AddItems(list, levelRow.GetSubJsonTree("need_item") ?? JsonTree.Empty, lastIndex);
        }
        SortRedConditionList();
    }

    /// <summary>Adds a row for each required building.</summary>
    /// <returns>The index of the list's last row.</returns>
    public int ShowBuildCondition(JsonTree requiredBuildings, XList list, int lastIndex, string uiName,
        ZubCityController zubCityCtrl)
    {
        foreach (var (type, _) in requiredBuildings)
        {
            var level = requiredBuildings.GetInt(type);
            if (level < 1)
                continue;
            var highest = zubCityCtrl.GetBuildListInfoById(type).MaxBy(building => building.GetInt("build_lv"));
            var isMet = highest?.GetInt("build_lv") >= level;
            var row = AddRow(
                list, "Mini" + type, GetBuildName(type, level, "", isMet ? "" : UnmetColor),
                isMet ? MetSprite : "btn_hongdihuangjiantou");
            ShowAmount(row, highest?.GetInt("build_lv") ?? 0, level);
            lastIndex++;
            if (isMet)
                continue;
            MarkBlocking(lastIndex);
            SetAction(row, () =>
            {
                Player.GetGuideController().SetGuideTempData(GuideController.GUIDE_BUILD,
                    JsonTree.Create("build_id", type));
                UIMgr.instance.CloseUI(uiName);
                var target = highest?.GetString("build_idu") ?? zubCityCtrl.FindBuild(type, false);
                UIMgr.instance.CloseUI(Object.Name);
                if (!string.IsNullOrEmpty(target))
                    ZhuChengCityController.MoveToBuildIdu(target,
                        () => ArrowManager.ShowArrowByBuildIds(target, false), true);
            });
        }
        return lastIndex;
    }

    /// <summary>
    /// Returns the name of a building and the required level. If that level completes a star, returns the number of
    /// stars instead of the level.
    /// </summary>
    public static string GetBuildName(string type, int lv, string color1, string color2)
    {
        var levelText = lv < 1 ? ""
            : BuildingRule.EarnsStar(type, lv)
                ? Localization.NameValue(Localization.Get("Maincity_349"), BuildingScreens.StarsAt(lv))
            : "Lv." + lv;
        return $"{color1}{Localization.NameValue(Localization.Get("build_name_" + type), "")}[-]{color2}{levelText}";
    }

    /// <summary>Moves the rows of unmet conditions to the top of the list, except for rows about buildings.</summary>
    public void SortRedConditionList()
    {
        for (var i = 0; i < m_not_completl_condition_list.Count; i++)
            m_not_completl_condition_list[i].SiblingIndex = i;
    }

    private int AddLordLevel(XList list, int requiredLevel, int lastIndex)
    {
        if (requiredLevel <= 0)
            return lastIndex;
        lastIndex++;
        var isMet = Lord.level >= requiredLevel;
        var row = AddRow(list, "tb_lingzhu",
            $"{Localization.Get("word_LORD_MB")} {(isMet ? "" : UnmetColor)}Lv.{requiredLevel}", null);
        ShowAmount(row, Lord.level, requiredLevel);
        if (!isMet)
        {
            MarkBlocking(lastIndex);
            m_not_completl_condition_list.Add(row);
        }
        return lastIndex;
    }

    private int AddResources(XList list, JsonTree requiredResources, int lastIndex)
    {
        var loginBonusFactor = LoginBonusFactor;
        var costReduction = Buffs.GetTotalBuffValue(BuffKeys.SPD_BUILD_RES);
        foreach (var (resourceCode, _) in requiredResources)
        {
            var requiredAmount =
                BuildingRule.Cost(requiredResources.GetInt64(resourceCode), costReduction, loginBonusFactor);
            var ownedAmount = Player.GetPropController().GetInt64("user_info.score." + resourceCode);
            if (resourceCode is "W" or "S" or "I" or "R" or "G")
                dRes[resourceCode] = (int)Math.Max(requiredAmount - ownedAmount, 0);
            lastIndex++;
            var row = AddAmountRow(
                list, ZubCityController.ResNameToResIcon(resourceCode), Localization.Get("item_name_" + resourceCode),
                ownedAmount, requiredAmount,
                "btn_jiahao");
            if (ownedAmount >= requiredAmount)
                continue;
            MarkMissing(lastIndex, isResource: true);
            if (UIUseResourceItems.ItemType(resourceCode) is not 0 and var type)
                SetAction(row, () => UIUseResourceItems.ShowUI(type, requiredAmount, null));
        }
        return lastIndex;
    }

    private void AddItems(XList list, JsonTree requiredItems, int lastIndex)
    {
        foreach (var (id, _) in requiredItems)
        {
            var requiredAmount = requiredItems.GetInt(id);
            var ownedAmount = Player.GetZubItemController().GetItemCount(id);
            var missing = Math.Clamp(requiredAmount - ownedAmount, 0, requiredAmount);
            dItem[id] = missing;
            lastIndex++;
            var item = ConfigManager.GetConfig("item", id);
            var row = AddAmountRow(
                list, item?.GetString("iconName") ?? id, Localization.Get(item?.GetString("name") ?? id), ownedAmount,
                requiredAmount,
                "btn_hongdijiahao");
            if (missing == 0)
                continue;
            MarkMissing(lastIndex, isResource: false);
            SetAction(row, () => UIBuyItems.ShowUI(id, missing, null, Vector3.Zero));
        }
    }

    private SceneObject AddAmountRow(XList list, string icon, string name, long ownedAmount, int requiredAmount,
        string missingSprite)
    {
        var isMet = ownedAmount >= requiredAmount;
        var row = AddRow(list, icon, name, isMet ? MetSprite : missingSprite);
        ShowAmount(row, ownedAmount, requiredAmount);
        if (!isMet)
            m_not_completl_condition_list.Add(row);
        return row;
    }

    /// <param name="buttonSprite">The sprite of the row's button, or null to hide the button.</param>
    private static SceneObject AddRow(XList list, string icon, string text, string? buttonSprite)
    {
        var row = list.AddElement(false)!.Object;
        row.GetWidget<Sprite>("icon").SetSpriteName(icon);
        row.GetWidget<Label>("need").Text = text;
        if (buttonSprite is null)
            row.Need("AddResBtn").SetActive(false);
        else
            row.GetWidget<Button>("AddResBtn").SetButtonSpriteName(buttonSprite);
        return row;
    }

    /// <summary>Shows the available and the required amount at the end of a row.</summary>
    private static void ShowAmount(SceneObject row, long ownedAmount, int requiredAmount) =>
        row.GetWidget<Label>("amount").Text =
            $"{(ownedAmount >= requiredAmount ? EnoughColor : UnmetColor)}[b]{NumberFormat.Grouped(ownedAmount)}[/b][-]"
                + $" / {NumberFormat.Grouped(requiredAmount)}";

    private static void SetAction(SceneObject row, Action action) =>
        SetAction(row.GetWidget<Button>("AddResBtn"), action);

    /// <summary>
    /// Sets a button's action and shows the knob, which tells the player that the button can be tapped.
    /// </summary>
    private static void SetAction(Button button, Action action)
    {
        button.SetListener(action);
        button.Object.Parent!.Find("knob")?.SetActive(true);
    }

    /// <summary>Stores the row to highlight, unless an earlier row is already stored.</summary>
    private void MarkMissing(int rowIndex, bool isResource)
    {
        if (redIndex == -1)
            (redIndex, redRes) = (rowIndex, isResource);
    }

    /// <summary>
    /// Stores the row to highlight, and forbids instant upgrades, because diamonds can't replace this condition.
    /// </summary>
    private void MarkBlocking(int rowIndex)
    {
        MarkMissing(rowIndex, isResource: false);
        canDiamondSpeedUp = false;
    }
}
