/*
 * Shows one kind of crystal at a time, with the set one on one side and those in the bag on the
 * other. Show checks that the feature is unlocked and opens the screen with the server's reply.
 * OnTab changes m_kind if the castle's level allows it, and Redraw then rebuilds the page from the
 * controller's data. Changes to the crystals or the bag also lead to Redraw, which drops the
 * choice held in m_cur_select_has_id.
 */
namespace Movra.Game;

/// <summary>The crystals by kind: the one that is set, and those in the bag to set or compose.</summary>
[RequiresChild("Toggle", typeof(UIToggleEx))]
[RequiresChild("CurOn/vb", typeof(XZubViewBox))]
[RequiresChild("RightInfo/Panel", typeof(ScrollView))]
[RequiresChild("list", typeof(XList))]
public class UITreasure : XUI
{
    private const string Feature = "B34";

    /// <summary>
    /// The position of a tab is the kind itself: it indexes the set crystals, selects those in the
    /// bag and names the guide node. The order can't be changed on its own.
    /// </summary>
    private static readonly string[] s_tabs = ["justice", "brave", "venery"];

    /// <summary>
    /// The last kind that was allowed to open; OnTab returns to it when a locked tab is clicked.
    /// </summary>
    private int m_kind;
    /// <summary>
    /// Null while nothing is chosen. The buttons check it on each click, so they do nothing then.
    /// </summary>
    private string? m_cur_select_has_id;
    private UIToggleEx m_toggle = null!;

    public UITreasure() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    private static TreasureController Crystals => Player.GetComponent<TreasureController>()!;

    public static void Show()
    {
        var features = Player.GetFeatureController()!;
        if (features.CheckFeatureIsUnlock(Feature))
            Crystals.CrystalView(reply => UIMgr.instance.ShowUI("TreasureUI", reply));
        else
            UIMgr.instance.ShowMessage(features.GetUnlockTip(Feature));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Reset before SetTab, so that a refused tab falls back to the first one and not to the
        // kind seen last time.
        m_kind = 0;
        m_toggle.SetTab(s_tabs[0]);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_toggle = xWidget<UIToggleEx>("Toggle")!;
        m_toggle.SetListener(OnTab);
        xButton("synthesisBtn").SetListener(() =>
        {
            // The count is read from the bag at the click, not taken from the entry in the list.
            if (m_cur_select_has_id is { } id)
                UISynthesis.Show(id, Player.GetZubItemController()!.GetItemCount(id));
        });
        xButton("setBtn").SetListener(() =>
        {
            if (m_cur_select_has_id is { } id)
                Crystals.CrystalSet(id, null);
        });
        // Both the kind and its set crystal are looked up at the click, so the listener needs to
        // be set only once.
        xButton("unSet").SetListener(() => Crystals.CrystalUnSet(Crystals.Crystals[m_kind], null));
        // The page shows what is set and what is in the bag, so it follows both properties.
        foreach (var path in (ReadOnlySpan<string>)["crystal", "bagView.item_list"])
            Player.GetPropController()!.SetPropertyChangeEventListenerNextFrameOnce(path, "crystals", this, _ => Redraw());
        Player.GetGuideController()!.SetEventListener("crystal", this, _ => ShowRedPoints());
    }

    private void OnTab()
    {
        var kind = Array.IndexOf(s_tabs, m_toggle.currentTab?.Name);
        var needed = TreasureController.GetUnLockLv(kind);
        if (Player.GetZubCityController()!.castleLevel >= needed)
        {
            m_kind = kind;
        }
        else
        {
            // The first tab may be locked itself, so the way back tells nobody.
            m_toggle.SetClickState(s_tabs[m_kind]);
            UIMgr.instance.ShowMessage(string.Format(
                CultureInfo.InvariantCulture, Localization.Get("Maincity_259"), Localization.Get("NewKingdom_Events_3"), needed));
        }
        // Runs after a refusal too, and then draws the kept kind again.
        Redraw();
    }

    private void Redraw()
    {
        if (!IsActive())
            return;
        // Clears the choice before the boxes are filled anew. Otherwise the buttons could act on a
        // crystal that has just left the bag.
        Select(null);
        ShowRedPoints();
        ShowSet(Crystals.Crystals[m_kind]);
        var owned = Crystals.InBag(m_kind);
        // The swapped arguments turn the order of CompareCyrstal round, so the greatest comes
        // first.
        owned.Sort((a, b) => TreasureController.CompareCyrstal(b, a));
        xSubObject("noTreasureTip")!.SetActive(owned.Count == 0);
        // Worked out once for the kind and used for the red point of each crystal below.
        var maxLv = TreasureController.GetCrystalMaxLv(ConfigManager.GetConfig("kelda_crystal") ?? JsonTree.Empty, m_kind);
        var list = xWidget<XList>("list")!;
        list.Resize(owned.Count);
        foreach (var (index, crystal) in owned.Index())
        {
            var box = list[index].Object.GetComponent<XZubViewBox>()!;
            box.showTip = false;
            box.SetItem(crystal.GetString("id"), crystal.GetInt("count"));
            box.SetRedPoint(TreasureController.CanCompose(crystal, maxLv));
            box.SetListener(crystal, Select);
        }
        xWidget<ScrollView>("RightInfo/Panel")!.ResetPosition();
    }

    private void ShowSet(string id)
    {
        // An empty id means that nothing of this kind is set: the box is cleared, "CurOn/Add"
        // appears and "unSet" goes. The title and level depend on the row instead, so an id
        // without configuration gets the general title.
        var (isSet, row) = (id.Length > 0, ConfigManager.GetConfig("item", id));
        var box = xWidget<XZubViewBox>("CurOn/vb")!;
        box.showCount = false;
        if (isSet)
            box.SetItem(id, 0);
        else
            box.Clear();
        xSubObject("CurOn/Add")!.SetActive(!isSet);
        xSubObject("unSet")!.SetActive(isSet);
        xLabel("CurOn/title")!.Text = Localization.Get(row?.GetString("name") ?? "word_Inlaid");
        xLabel("CurOn/level")!.Text = row is null ? "" : Localization.Get(row.GetString("describe"));
    }

    /// <summary>
    /// Serves as the click listener of the boxes, and with null as the way to clear the choice, the
    /// texts and both buttons.
    /// </summary>
    private void Select(JsonTree? crystal)
    {
        m_cur_select_has_id = crystal?.GetString("id");
        if (crystal is null)
            XZubViewBox.s_current = null;
        xLabel("EquipPopDetail/Name")!.Text = crystal is null ? "" : Localization.Get(crystal.GetString("name"));
        xLabel("EquipPopDetail/describe")!.Text = crystal is null ? "" : UISynthesis.EffectOf(crystal.GetString("id"));
        foreach (var name in (ReadOnlySpan<string>)["synthesisBtn", "setBtn"])
        {
            xButton(name)!.Enabled = crystal is not null;
            xWidget<Widget>(name).SetGrey(crystal is null);
        }
    }

    private void ShowRedPoints()
    {
        // Each tab has its own guide node, "crystal.0" to "crystal.2", so a locked kind can show a
        // point as well.
        for (var slot = 0; slot < s_tabs.Length; slot++)
            m_toggle.Object.FindSubObject(s_tabs[slot]).SetGuidePoint(Player.GetGuideController()!.IsNeedHandle($"crystal.{slot}"));
    }
}
