/*
 * Draws one tab at a time: tabs 1 to 6 show the worn piece of a site above a grid of the bag's
 * pieces, tab 7 a grid of materials. A tab change and changes in the watched store data or red
 * points both end in UpdateUI, which rebuilds the tab from the controllers. A click on a piece
 * opens a shared popup through PopEquipDetail, or the forge if that piece is being forged. The
 * selected id and the open popup are carried over a redraw, so UpdateUI has to read them before it
 * closes the popup.
 */
namespace Movra.Game;

/// <summary>Lists the lord's equipment by site, both worn and in the bag, and the materials.</summary>
public class UILordEquipBag : LordScreen
{
    /// <summary>With this value of "open_from", every tab starts with the best wearable piece selected.</summary>
    public const string FromLord = "lord";

    private const string FromEquipBag = "EquipBag";
    /// <summary>
    /// Tabs are named by number; those below this one equal the ELordEquipType values of the sites.
    /// </summary>
    private const int MaterialTab = 7;
    private const int Columns = 6, MaterialRows = 8;
    private const int BagTopBelowDetail = 484, BagTopBelowTabs = 84;

    private string m_open_from = FromLord;
    /// <summary>
    /// Meaningful only while the popup is open; UpdateUI drops it otherwise.
    /// </summary>
    private string? _selectedIdu;
    /// <summary>
    /// True only during the redraw that a tab change causes, so that later redraws don't open a
    /// popup by themselves.
    /// </summary>
    private bool _selectsBestPiece;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Category");
    private XBagPopDetail Popup => xWidget<XBagPopDetail>("EquipPopDetail");
    private ScrollView Scroll => xWidget<ScrollView>("Scroll View");

    public static void Show(ELordEquipType bag, string open_from) =>
        Open("LordEquipBagUI", "bag", (int)bag, "open_from", open_from);

    public static void UpdateEquipAttr(LordEquipData equip, XList xlist) => xlist.FillEffects(equip.Effect);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Stored before the tab is set, because the tab listener reads it to decide whether to
        // preselect a piece.
        m_open_from = e.ps.GetString("open_from", FromLord)!;
        Tabs.SetTab(e.ps.GetString("bag", "1")!);
    }

    public void UpdateUI()
    {
        var tab = int.Parse(Tabs.currentTab!.Name, CultureInfo.InvariantCulture);
        // Remembers the selected piece if its detail panel is open. UpdateBag then opens the panel again.
        _selectedIdu = Popup.Object.ActiveSelf ? _selectedIdu : null;
        Popup.CloseEquipDetail();
        SetActive("EquipDetailView", tab != MaterialTab);
        xWidget<Widget>("Bag").Top = tab == MaterialTab ? BagTopBelowTabs : BagTopBelowDetail;
        if (tab == MaterialTab)
        {
            UpdateMaterialBag();
        }
        else
        {
            UpdateBag((ELordEquipType)tab);
            SetSprite("NoEquipIcon", $"EQ0_{tab}");
            UpdateCurrentEquipDetail(Equipment.GetSingleLordEquipOn((ELordEquipType)tab));
        }
        for (var i = 1; i <= MaterialTab; i++)
            xSubObject($"Category/{i}").SetGuidePoint(
                RedPoints.IsNeedHandle(i == MaterialTab ? "B22.mateial" : $"B22.can_advance.site.{i}"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        Popup.Init(Scroll);
        Tabs.SetListener(() =>
        {
            (_selectedIdu, _selectsBestPiece) = (null, m_open_from == FromLord);
            UpdateUI();
            _selectsBestPiece = false;
            // Only a tab change returns to the top; redraws after data changes leave the scroll
            // position to the popup logic.
            Scroll.ResetPosition();
        });
        // The buttons below pass no callback to most equipment actions; the screen catches up
        // through these store paths.
        RedrawOn(UpdateUI, "lord.equip_bag", "lord.equip_on", BagPath, BuildingsPath);
        RedrawOnRedPoints(UpdateUI, "lord.equip", "B22.can_advance", "B22.mateial");
    }

    private static void SetButtonAction(SceneObject parent, string button, string sound, Action action) =>
        parent.Need(button).SetListener(() =>
        {
            PlaySound(sound);
            action();
        });

    private static void ShowPiece(SceneObject view, LordEquipData piece)
    {
        UpdateEquipAttr(piece, view.GetWidget<XList>("Attribute"));
        var hasGems = Gems.GetOwnedGems().Count > 0;
        view.GetWidget<XList>("Gem").Fill(Enumerable.Range(1, LordEquipData.GemSlotCount), (cell, slot) =>
        {
            var isUnlocked = cell.Need<XLordGemAttrView>().SetGemView(piece, slot, null);
            // A gem slot reacts only if it is unlocked and there is something to do: a gem to
            // remove or replace in it, or an owned gem to insert.
            var isUseful = isUnlocked && (hasGems || piece.GetGemInSlot(slot).Length > 0);
            cell.GetWidget<Sprite>("gem_add").SetGrey(!isUseful);
            cell.SetListener(isUseful ? () => UIGemSetBag.Show(piece.Idu!) : static () => { });
        });
    }

    private static void OpenForge(LordEquipData piece)
    {
        // The piece in the forge already has the id of the finished grade, while the upgrade page
        // expects the id before it. Without a previous id, the piece is the first of its line and
        // was forged new.
        if (piece.LastLvEquipId.Length == 0)
            UIForgeEquip.ShowForge(piece.Id, FromEquipBag);
        else
            UIForgeEquip.ShowAdvance(piece.LastLvEquipId, piece.Idu, FromEquipBag);
    }

    private void UpdateBag(ELordEquipType site)
    {
        var pieces = Equipment.GetLordEquipBag(site, static (a, b) => b.Quality - a.Quality);
        // The list is sorted by descending quality, so the first match is the best piece that the
        // lord's level allows. Without a match, Find returns a piece with a null Idu, which equals
        // no listed piece, and no popup opens.
        var selectedPiece = _selectsBestPiece
            ? pieces.Find(static piece => piece.Lv <= Lord.level)
            : pieces.Find(piece => piece.Idu == _selectedIdu);
        var isForging = Equipment.GetBuildForgingData(out var forged);
        SetActive("EmptyTip", pieces.Count == 0);
        SetActive("NoMetailTip", false);
        // Fills whole rows and leaves at least one empty box: 5 pieces give 6 boxes, 6 give 12. An
        // empty bag gets none, only the tip.
        List("BagItemList").FillBoxes(pieces, pieces.Count == 0 ? 0 : (pieces.Count / Columns + 1) * Columns,
            (box, piece) =>
            {
                var isInForge = isForging && piece == forged;
                box.ShowItem(piece.Id!, 0, isInForge ? () => OpenForge(piece) : () => PopEquipDetail(piece, box))
                    .SetRedPoint(Equipment.HasUpgradeRedPoint(piece.Idu));
                box.SetActive("CurOn", isInForge);
                // Waits a frame, because the box has no position until the grid is laid out.
                if (piece == selectedPiece && !isInForge)
                    NextFrameOnce(nameof(PopEquipDetail), _ => PopEquipDetail(piece, box));
            });
    }

    private void PopEquipDetail(LordEquipData piece, SceneObject box)
    {
        // The call may come a frame after the grid was filled, when the box may be gone.
        if (box == null)
            return;
        _selectedIdu = piece.Idu;
        // The popup compares clicks with this box, so that a second click on it closes the popup
        // instead of reopening it.
        XZubViewBox.s_current = box.GetComponent<XZubViewBox>();
        Popup.PopEquipDetail(box, () =>
        {
            // Runs before the popup measures the box, so the popup is placed by the scrolled
            // position.
            Scroll.SetSceneObjectToTop(box, -10);
            var panel = Popup.Object;
            panel.SetText("Name", piece.LocalizationNameWithLv);
            panel.SetActive("advance_point", Equipment.HasUpgradeRedPoint(piece.Idu));
            ShowPiece(panel, piece);
            SetButtonAction(panel, "EquipBtn", "Compose_4", () => Equipment.SetLordEquip(piece.Idu!, null, true));
            SetButtonAction(panel, "DecomposeBtn", "Compose_3",
                () => Equipment.EquipDecompose(EquipController.InBag, piece.Idu!, null, true));
            SetButtonAction(panel, "UpgradeBtn", "Compose_2", () => UIForgeEquip.ShowAdvance(piece, FromEquipBag));
        });
    }

    private void UpdateCurrentEquipDetail(LordEquipData piece)
    {
        var view = xSubObject("EquipDetail");
        view.SetActive(!piece.IsEmpty());
        SetActive("NoEquipTip", piece.IsEmpty());
        // An empty piece has no id or Idu, which the lines below rely on.
        if (piece.IsEmpty())
            return;
        view.Need("SelectVb").ShowItem(piece.Id!);
        view.SetText("NameG/NameLbl", piece.LocalizationName);
        view.SetText("NameG/LvLbl", $"Lv.{piece.Lv}");
        ShowPiece(view, piece);
        view.Need("Upgrade").SetGuidePoint(Equipment.HasUpgradeRedPoint(piece.Idu));
        SetButtonAction(view, "UnInstallEquip", "gem_2", () => Equipment.OffLordEquip(piece.Site, piece.Idu!, null));
        SetButtonAction(view, "Upgrade", "Compose_2", () => UIForgeEquip.ShowAdvance(piece, FromEquipBag));
        // "UnInstall" decomposes the worn piece, whereas "UnInstallEquip" only takes it off. The
        // site is passed here, where the popup passes InBag.
        SetButtonAction(view, "UnInstall", "Compose_3", () =>
            Equipment.EquipDecompose(piece.Site, piece.Idu!, null, true));
    }

    private void UpdateMaterialBag()
    {
        var materials = Items.GetLordEqMaterial().ConvertAll(static row => row.GetString("id"));
        // Both kinds of tab share the grid, so each hides the other's tip.
        SetActive("EmptyTip", false);
        SetActive("NoMetailTip", materials.Count == 0);
        List("BagItemList").FillBoxes(materials, materials.Count == 0 ? 0 : Columns * MaterialRows, static (box, id) =>
            box.ShowItem(id, Items.GetItemCount(id), () => UIEquipMaterial.Show(id, UIEquipMaterial.Type.Synthetic))
                .SetRedPoint(EquipController.CheckMateialCanSync(id, Items.GetItemCount(id))));
    }
}
