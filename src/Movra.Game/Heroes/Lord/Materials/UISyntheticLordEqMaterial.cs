namespace Movra.Game;

/// <summary>Asks for confirmation before a material is made from several different lower materials.</summary>
public class UISyntheticLordEqMaterial : LordScreen
{
    public const ZubShopController.EUseDiamondTipFlag ConfirmationFlag =
        ZubShopController.EUseDiamondTipFlag.SYNTHESIS_LORD_EQUIP_MATERAL_TIP;

    private UIEventCallback? _confirmed;

    /// <param name="material">The number of pieces that will be used, by material id.</param>
    public static void Show(JsonTree material, UIEventCallback cb) =>
        Open("SyntheticLordEqMaterialBox", "material", material, "cb", cb);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _confirmed = e.ps.GetUIEventCallback("cb");
        xWidget<Toggle>("checkbox_bg").Value = false;
        var used = e.ps.SubTree("material");
        List("materials").Fill(used.GetKeys().Where(id => used.GetInt(id) >= 1),
            (box, id) => box.ShowItem(id, used.GetInt(id)));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn", () =>
        {
            if (xWidget<Toggle>("checkbox_bg").Value)
                ZubShopController.SilenceDiamondTip(ConfirmationFlag);
            _confirmed?.Invoke(JsonTree.Empty);
            CloseUI();
        });
    }
}
