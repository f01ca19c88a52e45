namespace Movra.Game;

/// <summary>Lists the buildings that can be built on an empty slot.</summary>
public class UICityFunctionBuilding : XUI
{
    private const string Screen = "CityFunctionBuildingUI";
    private const string ResourceSlots = "outward_resources_building";

    private static readonly string[] s_functionBuildings = ["B27", "B18", "B19", "B25", "B16", "B22", "B32"];
    private static readonly string[] s_barracks = ["B7", "B8", "B9", "B10"];

    private string m_build_Index = "";

    /// <summary>The selected building type, or an empty text if none is selected.</summary>
    [NotInTemplate]
    public string m_cur_select_build_id
    {
        get;
        set
        {
            field = value ?? "";
            foreach (var element in Elements)
            {
                var isChosen = element.Object.Name == field;
                element.GetWidget<Button>("button").SetButtonSpriteName(isChosen ? "btn_di_xuanzhong" : "btn_di_moren");
                element.Object.Need("selected").SetActive(isChosen);
            }
            xLabel("chosen").Text = field.Length > 0 ? Localization.Get("build_name_" + field) : "";
            xLabel("funciont").SetTextKey(field.Length > 0 ? "castle_explain_" + field : "nothing_to_build");
            BuildingScreens.ShowModel(this, field, 1);
        }
    } = "";

    private static ZubCityController City => GlobalManager.main_actor!.GetZubCityController();

    private XList Elements => xWidget<XList>("list");

    /// <param name="slotCategory">The category of buildings that can be built on the slot.</param>
    /// <param name="slotId">The id of the slot.</param>
    public static void Show(string slotCategory, string slotId)
    {
        // If the current task is to build something on this slot, open the construction screen of that building
        // instead.
        if (GlobalManager.main_actor!.FindTaskController()
            ?.m_curTask is { type: (int)TASK_SUB_TYPE.BUILDING_UPGRADE } task
            && task.buildingIdu == slotId)
        {
            if (task.target.Length > 0)
            {
                UIBuildBuildingInfo.Show(task.target, int.Parse(slotId, CultureInfo.InvariantCulture));
                return;
            }
            GlobalManager.LogException(new InvalidDataException("task target == null"));
        }
        BuildingScreens.OpenFocused(Screen, slotId,
            JsonTree.Create("buildType", slotCategory, "build_Index", slotId));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_build_Index = e.ps.GetString("build_Index");
        SetBuildingTexture(e.ps.GetObject("tex") as Texture);
        Elements.Clear();
        var slotCategory = e.ps.GetString("buildType");
        if (slotCategory == ResourceSlots && Limits.IsEmpty)
        {
            CloseUI();
            return;
        }
        Fill(slotCategory);
        xWidget<ScrollView>("Panel").ResetPosition();
        Select(TakeGuideTarget() ?? e.ps.GetString("select_build_id"));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        ScreenshotsManager.OnNeedScreenUIClose(m_build_Index);
    }

    public virtual void SetBuildingTexture(Texture? texture) => BuildingScreens.ShowTexture(this, texture);

    /// <summary>Called when the player taps a building in the list.</summary>
    public void ButtonOnClick(Button button, string type)
    {
        m_cur_select_build_id = type;
        xWidget<ScrollView>("Panel").SetSceneObjectOnView(button.Object.Parent!);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("buildBtn").SetListener(() =>
        {
            if (m_cur_select_build_id.Length == 0)
                return;
            CloseUI();
            UIBuildBuildingInfo.Show(m_cur_select_build_id, int.Parse(m_build_Index, CultureInfo.InvariantCulture));
        });
    }

    private void Fill(string slotCategory)
    {
        switch (slotCategory)
        {
            case "inside_function_building":
                AddUnbuilt("function_building", s_functionBuildings);
                break;
            case "forging_house_building":
                AddUnbuilt("build_name_B22", [EnumBuildName.Blacksmith]);
                break;
            case "outward_barracks_building":
                AddUnbuilt("castle_construction", s_barracks);
                break;
            case ResourceSlots:
                xLabel("title").SetTextKey("word_ResourceB");
                foreach (var (type, _) in Limits)
                    if (type != EnumBuildName.House && City.GetBuildCount(type) < Limits.GetInt(type))
                        AddWithCount(type);
                break;
            case "outward_house_building":
                xLabel("title").SetTextKey("build_name_B11");
                AddWithCount(EnumBuildName.House);
                break;
        }
    }

    /// <summary>The number of buildings of each type that the castle's level allows.</summary>
    private static JsonTree Limits =>
        ConfigManager.GetConfig("building_num", Math.Min(BuildingScreens.MaxLevelWithoutStars, City.castleLevel))
            ?? JsonTree.Empty;

    private void AddUnbuilt(string title, string[] types)
    {
        xLabel("title").SetTextKey(title);
        foreach (var type in types)
            if (!City.CheckBuilding(type))
                Add(type);
    }

    private void AddWithCount(string type) =>
        Add(type).GetWidget<Label>("build_num").Text = $"{City.GetBuildCount(type)}/{Limits.GetInt(type)}";

    private Widget Add(string type)
    {
        var element = Elements.AddElement(false)!;
        element.Object.Name = type;
        element.GetWidget<Sprite>("icon").SetSpriteName("Mini" + type);
        element.GetWidget<Label>("BuildName").SetTextKey("build_name_" + type);
        element.GetWidget<XBuildingPicture>("build_model").Show(type, 1);
        var button = element.GetWidget<Button>("button");
        button.SetListener(() => ButtonOnClick(button, type));
        return element;
    }

    /// <summary>
    /// Returns the building type that a guide wants the player to build, or null if it isn't in the list. Removes the
    /// type from the guide's data.
    /// </summary>
    private string? TakeGuideTarget()
    {
        var guide = GlobalManager.main_actor!.GetGuideController();
        var type = guide.GetGuideTempData(GuideController.GUIDE_BUILD)?.GetString("build_id");
        guide.RemoveGuideTempData(GuideController.GUIDE_BUILD);
        return Elements.Any(element => element.Object.Name == type) ? type : null;
    }

    /// <summary>Selects a building type. If it isn't in the list, selects the first one.</summary>
    private void Select(string type)
    {
        m_cur_select_build_id = Elements.Any(element => element.Object.Name == type)
            ? type
            : Elements.FirstOrDefault()?.Object.Name ?? "";
        var button = xButton("buildBtn");
        button.Enabled = m_cur_select_build_id.Length > 0;
        button.Target.SetGrey(!button.Enabled);
    }
}
