namespace Movra.Game;

/// <summary>
/// Shows what the next level of a building requires, costs and adds, on the screens that upgrade buildings. Each
/// condition is a row with a button that leads to whatever is missing.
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
    /// The index of the row to highlight when the player taps the upgrade button too early; -1 if all conditions are
    /// met.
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

    /// <summary>The factor that a login bonus applies to construction costs and times; 1 without a bonus.</summary>
    private float LoginBonusFactor =>
        Buffs.GetLoginBuff(BuffKeys.LOGIN_SPD_BUILD_RES) is not 0 and var share ? share : 1;

    /// <summary>Fills a list with the conditions for a level.</summary>
    /// <param name="uiName">A second screen to close when a row's button leads the player to another building.</param>
    /// <param name="cb">Called to update the screen when something that the conditions depend on has changed.</param>
    public void ShowConditionsList(
        XList list, int nextBuild_Lv, string build_id, string idu, ZubCityController zubCityCtrl, string uiName,
        StdCallbackFunc cb)
    {
        dRes = new JsonTree();
        (redIndex, redRes, canDiamondSpeedUp) = (-1, false, true);
        m_not_completl_condition_list.Clear();
        var ind = -1;
        switch (zubCityCtrl.GetIdleBuildingQueue())
        {
            case 0:
                foreach (var queue in zubCityCtrl.BuildingQueueList.Values.OfType<JsonTree>().ToList())
                    ind = AddQueueCondition(list, idu, cb, ind, queue);
                if (zubCityCtrl.CanBuyBuildQueue)
                    AddCanBuyQueue(list, cb, ref ind);
                break;
            case 2:
                ind++;
                AddBuyingQueue(list, zubCityCtrl.GetBuildQueueData(2)!, cb);
                break;
        }
        if (ZubCityController.GetBuildingCfg(build_id, nextBuild_Lv) is { } row)
        {
            ind = AddLordLevel(list, row.GetInt("lord_lv"), ind);
            ind = ShowBuildCondition(row.GetSubJsonTree("need_build") ?? JsonTree.Empty, list, ind, uiName,
                zubCityCtrl);
            ind = AddResources(list, row.GetSubJsonTree("need_res") ?? JsonTree.Empty, ind);
            dItem = new JsonTree();
            AddItems(list, row.GetSubJsonTree("need_item") ?? JsonTree.Empty, ind);
        }
        SortRedConditionList();
    }

    /// <summary>Adds a row for each required building.</summary>
    /// <returns>The index of the last row.</returns>
    public int ShowBuildCondition(JsonTree need_build, XList list, int ind, string uiName,
        ZubCityController zubCityCtrl)
    {
        foreach (var (type, _) in need_build)
        {
            var level = need_build.GetInt(type);
            if (level < 1)
                continue;
            var highest = zubCityCtrl.GetBuildListInfoById(type).MaxBy(building => building.GetInt("build_lv"));
            var isMet = highest?.GetInt("build_lv") >= level;
            var row = AddRow(
                list, "Mini" + type, GetBuildName(type, level, "", isMet ? "" : UnmetColor),
                isMet ? MetSprite : "btn_hongdihuangjiantou");
            ShowAmount(row, highest?.GetInt("build_lv") ?? 0, level);
            ind++;
            if (isMet)
                continue;
            MarkBlocking(ind);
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
        return ind;
    }

    /// <summary>
    /// Returns the name of a building with the required level, or with the number of stars if that level completes a
    /// star.
    /// </summary>
    public static string GetBuildName(string key, int lv, string color1, string color2)
    {
        var level = lv < 1 ? ""
            : BuildingRule.EarnsStar(key, lv)
                ? Localization.NameValue(Localization.Get("Maincity_349"), BuildingScreens.StarsAt(lv))
            : "Lv." + lv;
        return $"{color1}{Localization.NameValue(Localization.Get("build_name_" + key), "")}[-]{color2}{level}";
    }

    /// <summary>Moves the rows of unmet conditions to the top of the list, except for rows about buildings.</summary>
    public void SortRedConditionList()
    {
        for (var i = 0; i < m_not_completl_condition_list.Count; i++)
            m_not_completl_condition_list[i].SiblingIndex = i;
    }

    private int AddLordLevel(XList list, int needed, int ind)
    {
        if (needed <= 0)
            return ind;
        ind++;
        var isMet = Lord.level >= needed;
        var row = AddRow(list, "tb_lingzhu",
            $"{Localization.Get("word_LORD_MB")} {(isMet ? "" : UnmetColor)}Lv.{needed}", null);
        ShowAmount(row, Lord.level, needed);
        if (!isMet)
        {
            MarkBlocking(ind);
            m_not_completl_condition_list.Add(row);
        }
        return ind;
    }

    private int AddResources(XList list, JsonTree need_res, int ind)
    {
        var loginBonusFactor = LoginBonusFactor;
        var saving = Buffs.GetTotalBuffValue(BuffKeys.SPD_BUILD_RES);
        foreach (var (code, _) in need_res)
        {
            var need = BuildingRule.Cost(need_res.GetInt64(code), saving, loginBonusFactor);
            var have = Player.GetPropController().GetInt64("user_info.score." + code);
            if (code is "W" or "S" or "I" or "R" or "G")
                dRes[code] = (int)Math.Max(need - have, 0);
            ind++;
            var row = AddAmountRow(
                list, ZubCityController.ResNameToResIcon(code), Localization.Get("item_name_" + code), have, need,
                "btn_jiahao");
            if (have >= need)
                continue;
            MarkMissing(ind, isResource: true);
            if (UIUseResourceItems.ItemType(code) is not 0 and var type)
                SetAction(row, () => UIUseResourceItems.ShowUI(type, need, null));
        }
        return ind;
    }

    private void AddItems(XList list, JsonTree need_item, int ind)
    {
        foreach (var (id, _) in need_item)
        {
            var need = need_item.GetInt(id);
            var have = Player.GetZubItemController().GetItemCount(id);
            var missing = Math.Clamp(need - have, 0, need);
            dItem[id] = missing;
            ind++;
            var item = ConfigManager.GetConfig("item", id);
            var row = AddAmountRow(
                list, item?.GetString("iconName") ?? id, Localization.Get(item?.GetString("name") ?? id), have, need,
                "btn_hongdijiahao");
            if (missing == 0)
                continue;
            MarkMissing(ind, isResource: false);
            SetAction(row, () => UIBuyItems.ShowUI(id, missing, null, Vector3.Zero));
        }
    }

    private SceneObject AddAmountRow(XList list, string icon, string name, long have, int need, string missingSprite)
    {
        var isMet = have >= need;
        var row = AddRow(list, icon, name, isMet ? MetSprite : missingSprite);
        ShowAmount(row, have, need);
        if (!isMet)
            m_not_completl_condition_list.Add(row);
        return row;
    }

    /// <param name="buttonSprite">The sprite of the row's button; null hides the button.</param>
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
    private static void ShowAmount(SceneObject row, long have, int need) =>
        row.GetWidget<Label>("amount").Text =
            $"{(have >= need ? EnoughColor : UnmetColor)}[b]{NumberFormat.Grouped(have)}[/b][-]"
                + $" / {NumberFormat.Grouped(need)}";

    private static void SetAction(SceneObject row, Action action) =>
        SetAction(row.GetWidget<Button>("AddResBtn"), action);

    /// <summary>Sets a button's action and shows the knob that marks the button as usable.</summary>
    private static void SetAction(Button button, Action action)
    {
        button.SetListener(action);
        button.Object.Parent!.Find("knob")?.SetActive(true);
    }

    /// <summary>Stores the index of the row to highlight, unless another row has been stored already.</summary>
    private void MarkMissing(int ind, bool isResource)
    {
        if (redIndex == -1)
            (redIndex, redRes) = (ind, isResource);
    }

    /// <summary>
    /// Stores the row to highlight, and rules out paying diamonds, because they can't replace this condition.
    /// </summary>
    private void MarkBlocking(int ind)
    {
        MarkMissing(ind, isResource: false);
        canDiamondSpeedUp = false;
    }
}
