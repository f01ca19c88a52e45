namespace Movra.Game;

/// <summary>
/// Puts gems into the piece of equipment that the player has tapped, and takes them out. The other tabs show what he
/// wears.
/// </summary>
public class UIGemSetBag : GemScreen
{
    private const int MinBoxes = 24;

    private LordEquipData _piece;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Category");

    public static void Show(string eq_idu)
    {
        if (CheckUnlocked(Feature))
            Open("GemSetBagUI", "eq_idu", eq_idu);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Tabs.SetTab($"{Math.Max(1, Equipment.GetEquipByIdu(e.ps.GetString("eq_idu")).Site)}");
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(() => RedrawFromTop(UpdateUI));
        RedrawOn(UpdateUI, BagPath);
    }

    protected override void UpdateGems() =>
        ShowGems(Gems.GetOwnedGems(Filter.m_select_type), MinBoxes, withRedPoints: false);

    protected override void SetupPanelButtons(SceneObject panel, string gem)
    {
        var insertButton = panel.GetWidget<Button>("UpgradeBtn");
        insertButton.SetEnabled(!_piece.IsEmpty());
        insertButton.SetListener(() =>
        {
            Gems.GemSet(GemController.PutIn, null, gem, _piece.Idu!, null, true);
            PlaySound("gem_1");
            Popup.CloseEquipDetail();
        });
        panel.SetActive("FusionBtn", Gems.CanCompose(gem));
        panel.Need("FusionBtn").SetListener(() => UIGemCompose.Show(gem));
    }

    private void UpdateUI()
    {
        UpdateGems();
        var site = Enum.Parse<ELordEquipType>(Tabs.currentTab!.Name);
        var requested = Equipment.GetEquipByIdu(Args.GetString("eq_idu"));
        var piece = _piece = requested.Site == (int)site ? requested : Equipment.GetSingleLordEquipOn(site);
        var view = xSubObject("EquipDetail");
        view.SetActive(!piece.IsEmpty());
        Object.SetTextKey("EquipDes", piece.IsEmpty() ? "gem_insert_desc2" : "gem_insert_desc1");
        if (piece.IsEmpty())
            return;
        view.Need("SelectVb").ShowItem(piece.Id!);
        view.SetText("NameG/NameLbl", piece.LocalizationName);
        view.SetText("NameG/LvLbl", $"Lv.{piece.Lv}");
        UILordEquipBag.UpdateEquipAttr(piece, view.GetWidget<XList>("Attribute"));
        view.GetWidget<XList>("Gem").Fill(Enumerable.Range(1, LordEquipData.GemSlotCount), (cell, slot) =>
        {
            cell.Need<XLordGemAttrView>().SetGemView(piece, slot, null);
            cell.SetListener(piece.GetGemInSlot(slot) is { Length: > 0 } gem
                ? () => Gems.GemSet(GemController.TakeOut, $"{slot}", gem, piece.Idu!, null, true)
                : null);
        });
    }
}
