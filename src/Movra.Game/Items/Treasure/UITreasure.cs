/*
 * Lets the player view, socket, remove and combine crystals, with one tab for each kind. Show
 * fetches the socketed crystals and opens the screen with the reply; OnShow then selects the first
 * tab. OnTab checks the castle level and calls Redraw, which fills the socket and the bag list
 * from TreasureController. The socket buttons only send requests: replies change the stored
 * properties, and the listeners from OnStart then redraw through OnCrystalsChanged. The kind, the
 * selected id and the owned list are shared by these steps, and Redraw clears the selection.
 */
namespace Movra.Game;

/// <summary>
/// The screen of the lord's crystals. For each kind of crystal, it shows the socketed one and those in the bag.
/// </summary>
[RequiresChild("LeftInfo/Toggle", typeof(UIToggleEx))]
public class UITreasure : XUI
{
    private const string FeatureId = "B34";

    /// <summary>
    /// The order is significant: a position here is also the kind and slot number that
    /// TreasureController uses, and the number in the badge name. The names must match the tabs
    /// below the toggle.
    /// </summary>
    private static readonly string[] s_tabs = ["justice", "brave", "venery"];

    /// <summary>The kind of crystal that is shown. This is also the index of its slot.</summary>
    private int m_kind;

    /// <summary>
    /// The item id of the crystal selected in the bag list, or null if none is. Call UpdateButtons
    /// after changing it.
    /// </summary>
    private string? m_cur_select_has_id;
    /// <summary>
    /// Holds the crystals in the same order as the list elements, so an index into one is valid for
    /// the other.
    /// </summary>
    private List<JsonTree> m_owned = [];
    private UIToggleEx m_toggle = null!;
    private XBagPopDetail m_equipPopDetail = null!;

    public UITreasure() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static TreasureController CrystalController => Player.Need<TreasureController>();

    public static void Show(JsonTree? data)
    {
        var features = Player.GetFeatureController();
        if (features.CheckFeatureIsUnlock(FeatureId))
            CrystalController.CrystalView(reply => UIMgr.instance.ShowUI("TreasureUI", reply));
        else
            UIMgr.instance.ShowMessage(features.GetUnlockTip(FeatureId));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Reset before the tab is set, because OnTab falls back to the tab of this kind if the
        // requested one is locked.
        m_kind = 0;
        m_toggle.SetTab(s_tabs[0]);
    }

    protected override void OnStart()
    {
        base.OnStart();
        (m_toggle, m_equipPopDetail) = (xWidget<UIToggleEx>("Toggle"), xWidget<XBagPopDetail>("EquipPopDetail"));
        m_toggle.SetListener(OnTab);
        m_equipPopDetail.Init(FindWidget<ScrollView>("RightInfo/Panel"));
        xButton("synthesisBtn").SetListener(() =>
        {
            if (m_cur_select_has_id is { } id)
                UISynthesis.Show(id, Player.GetZubItemController().GetItemCount(id));
        });
        xButton("setBtn").SetListener(() =>
        {
            // Needs no callback, since the changed property triggers the redraw.
            if (m_cur_select_has_id is { } id)
                CrystalController.CrystalSet(id, null);
        });
        // The socketed id is looked up at the time of the click, so it fits the tab that is open
        // then.
        xButton("unSet").SetListener(() => CrystalController.CrystalUnSet(CrystalController.Crystals[m_kind], null));
        xButton("noTreasureTip").SetListener(() =>
        {
            CloseUI();
            UIActivityDate.Show(EventEntrance.Expedition);
        });
        foreach (var path in (ReadOnlySpan<string>)["crystal", "bagView.item_list"])
            Player.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
                path, "crystals", this, _ => OnCrystalsChanged());
        Player.GetGuideController().SetEventListener("crystal", this, _ => ShowRedPoints());
    }

    private void OnTab()
    {
        var kind = Array.IndexOf(s_tabs, m_toggle.currentTab?.Name);
        var needed = TreasureController.GetUnLockLv(kind);
        // If a slot needs level 10 and the castle has level 8, the kind stays as it was and the
        // toggle returns to its tab.
        if (Player.GetZubCityController().castleLevel >= needed)
        {
            m_kind = kind;
        }
        else
        {
            // Switches back without notifying the listener, because the previous tab may be locked too.
            m_toggle.SetClickState(s_tabs[m_kind]);
            UIMgr.instance.ShowMessage(string.Format(
                CultureInfo.InvariantCulture, Localization.Get("Maincity_259"),
                Localization.Get("NewKingdom_Events_3"), needed));
        }
        // Runs after a refused switch too, which redraws the previous kind and drops the
        // selection.
        Redraw();
        xWidget<ScrollView>("RightInfo/Panel").ResetPosition();
    }

    private void Redraw()
    {
        if (!IsActive())
            return;
        (m_cur_select_has_id, XZubViewBox.s_current) = (null, null);
        m_equipPopDetail.CloseEquipDetail();
        UpdateButtons();
        ShowRedPoints();
        ShowSetCrystal(CrystalController.Crystals[m_kind]);
        ShowOwnedCrystals(CrystalController.GetOwnedCrystals(m_kind));
    }

    /// <summary>
    /// Redraws the screen after a change. The selection is kept if the player still has the selected crystal.
    /// </summary>
    private void OnCrystalsChanged()
    {
        // Both values are read first, because Redraw clears the selection and closes the detail.
        var (selectedId, isDetailOpen) = (m_cur_select_has_id, m_equipPopDetail.Object.ActiveSelf);
        Redraw();
        // Searches the list that Redraw has just refilled, since the crystal may have moved. If it
        // is gone, for example because the last one was socketed, the selection stays empty.
        var index = m_owned.FindIndex(crystal => crystal.GetString("id") == selectedId);
        if (index < 0)
            return;
        m_cur_select_has_id = selectedId;
        XZubViewBox.s_current = xWidget<XList>("list")[index].GetWidget<XZubViewBox>("vb");
        // Redraw has disabled the buttons, so they are enabled again for the restored selection.
        UpdateButtons();
        if (isDetailOpen)
            Select(m_owned[index], XZubViewBox.s_current.Object);
    }

    private void ShowSetCrystal(string id)
    {
        // A missing row stands for an empty slot: the remove button is hidden, and a general text
        // replaces the name and level.
        var row = ConfigManager.GetConfig("item", id);
        xWidget<XCrystalSocket>("CurOn").Show(row is null ? null : id);
        xSubObject("unSet").SetActive(row is not null);
        xLabel("CurOn/title").Text = row is null ? "" : Localization.Get(row.GetString("name"));
        xLabel("CurOn/level").Text = row is null ? "" : Localization.Get(row.GetString("describe"));
        xLabel("CurOn/condition").Text = row is null ? Localization.Get("word_Inlaid") : "";
    }

    private void ShowOwnedCrystals(List<JsonTree> owned)
    {
        m_owned = owned;
        // The comparison puts the weakest first, so the swapped arguments put the strongest first:
        // sort values 1, 3, 2 become 3, 2, 1. This sorts the list in place, so m_owned has the
        // same order.
        owned.Sort((a, b) => TreasureController.CompareCyrstal(b, a));
        xSubObject("noTreasureTip").SetActive(owned.Count == 0);
        var maxLv = TreasureController.GetCrystalMaxLv(
            ConfigManager.GetConfig("kelda_crystal") ?? JsonTree.Empty, m_kind);
        var list = xWidget<XList>("list");
        list.Resize(owned.Count);
        foreach (var (index, crystal) in owned.Index())
        {
            var box = list[index].GetWidget<XZubViewBox>("vb");
            box.showTip = false;
            box.SetItem(crystal.GetString("id"), crystal.GetInt("count"));
            box.SetListener(crystal, _ => Select(crystal, box.Object));
            // Marks crystals that can be combined: 4 of level 2 get the mark if the maximum is 9,
            // but 4 of level 9 do not.
            list[index].Object.Need("Point").SetActive(TreasureController.CanCompose(crystal, maxLv));
        }
    }

    /// <summary>
    /// Runs on a click and also when OnCrystalsChanged reopens the detail at the crystal's new box.
    /// </summary>
    private void Select(JsonTree crystal, SceneObject box)
    {
        m_cur_select_has_id = crystal.GetString("id");
        UpdateButtons();
        m_equipPopDetail.PopEquipDetail(box, () =>
        {
            xLabel("Container/Name").SetTextKey(crystal.GetString("name"));
            xLabel("Container/describe").SetTextKey(crystal.GetString("describe"));
        });
    }

    private void UpdateButtons()
    {
        foreach (var name in (ReadOnlySpan<string>)["synthesisBtn", "setBtn"])
        {
            xButton(name).Enabled = m_cur_select_has_id is not null;
            xWidget<Widget>(name).SetGrey(m_cur_select_has_id is null);
        }
    }

    private void ShowRedPoints()
    {
        // Only reads the badge states, which TreasureController.CheckCrystalRedPotint sets. A
        // better crystal for slot 1, for example, sets "crystal.1" and marks the second tab.
        for (var slot = 0; slot < s_tabs.Length; slot++)
            m_toggle.Object.Need(s_tabs[slot])
                .SetGuidePoint(Player.GetGuideController().IsNeedHandle($"crystal.{slot}"));
    }
}
