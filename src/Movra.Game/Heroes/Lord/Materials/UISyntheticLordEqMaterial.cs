namespace Movra.Game;

/// <summary>Asks before lower materials are used up for a higher one.</summary>
public class UISyntheticLordEqMaterial : LordScreen
{
    public const ZubShopController.EUseDiamondTipFlag Question =
        ZubShopController.EUseDiamondTipFlag.SYNTHESIS_LORD_EQUIP_MATERAL_TIP;

    private UIEventCallback? _agreed;

    /// <param name="material">Counts by material.</param>
    public static void Show(JsonTree material, UIEventCallback cb) =>
        Open("SyntheticLordEqMaterialBox", "material", material, "cb", cb);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _agreed = e.ps.GetUIEventCallback("cb");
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
                ZubShopController.SilenceDiamondTip(Question);
            _agreed?.Invoke(JsonTree.Empty);
            CloseUI();
        });
    }
}
