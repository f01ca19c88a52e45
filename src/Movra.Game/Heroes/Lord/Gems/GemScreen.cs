namespace Movra.Game;

/// <summary>
/// A screen with a grid of the player's gems, a filter for it, and a panel that tells of the tapped one.
/// </summary>
public abstract class GemScreen : LordScreen
{
    public const string Feature = "GEM";

    protected XBagPopDetail Popup => xWidget<XBagPopDetail>("EquipPopDetail");
    protected XSelectGemTypeBar Filter => xWidget<XSelectGemTypeBar>("XSelectGemTypeBar");

    private ScrollView Scroll => xWidget<ScrollView>("Scroll View");

    protected abstract void UpdateGems();

    /// <summary>Sets the buttons of the panel for a gem.</summary>
    protected abstract void OfferActions(SceneObject panel, string gem);

    /// <param name="least">So many boxes at least, empty ones included.</param>
    protected void ShowGems(List<string> gems, int least, bool withPoints)
    {
        Popup.CloseEquipDetail();
        List("gemList").FillBoxes(gems, least, (box, gem) =>
        {
            box.ShowItem(gem, Items.GetItemCount(gem), () => Pop(box, gem))
                .SetRedPoint(withPoints && Gems.CanCompose(gem));
            box.Need<XZubViewBox>().SetTLLblText($"Lv.{GemController.GetLvById(gem)}");
        });
        Scroll.ResetPosition();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Popup.Init(Scroll);
        Filter.Init(UpdateGems);
    }

    private void Pop(SceneObject box, string gem)
    {
        XZubViewBox.s_current = box.GetComponent<XZubViewBox>();
        Scroll.SetSceneObjectToTop(box, -8);
        Popup.PopEquipDetail(box, () =>
        {
            Popup.Object.Put("Name", ItemTable.ItemName(gem));
            Popup.Object.GetWidget<XList>("Attribute").FillEffects(GemController.GetGemEffect(gem));
            OfferActions(Popup.Object, gem);
        });
    }
}
