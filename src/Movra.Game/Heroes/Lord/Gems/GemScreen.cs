namespace Movra.Game;

/// <summary>
/// A screen with a grid of the player's gems, a filter for it, and a panel that tells of the tapped one.
/// </summary>
public abstract class GemScreen : LordScreen
{
    public const string Feature = "GEM";

    private string m_told = "";

    protected XBagPopDetail Popup => xWidget<XBagPopDetail>("EquipPopDetail");
    protected XSelectGemTypeBar Filter => xWidget<XSelectGemTypeBar>("XSelectGemTypeBar");

    private ScrollView Scroll => xWidget<ScrollView>("Scroll View");

    protected abstract void UpdateGems();

    /// <summary>Sets the buttons of the panel for a gem.</summary>
    protected abstract void OfferActions(SceneObject panel, string gem);

    /// <param name="min">So many boxes at least, empty ones included.</param>
    protected void ShowGems(List<string> gems, int min, bool withPoints)
    {
        // What the player reads stays while he has it.
        var told = Popup.Object.ActiveSelf ? m_told : "";
        Popup.CloseEquipDetail();
        List("gemList").FillBoxes(gems, min, (box, gem) =>
        {
            box.ShowItem(gem, Items.GetItemCount(gem), () => Pop(box, gem))
                .SetRedPoint(withPoints && Gems.CanCompose(gem));
            box.Need<XZubViewBox>().SetTLLblText($"Lv.{GemController.GetLvById(gem)}");
            if (gem == told)
                NextFrameOnce(nameof(Pop), _ => Pop(box, gem));
        });
    }

    /// <summary>Other gems are asked for: they are read from the first on.</summary>
    protected void Begin(Action draw)
    {
        Popup.CloseEquipDetail();
        draw();
        Scroll.ResetPosition();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Popup.Init(Scroll);
        Filter.Init(() => Begin(UpdateGems));
    }

    private void Pop(SceneObject box, string gem)
    {
        m_told = gem;
        XZubViewBox.s_current = box.GetComponent<XZubViewBox>();
        Scroll.SetSceneObjectToTop(box, -8);
        Popup.PopEquipDetail(box, () =>
        {
            Popup.Object.SetText("Name", ItemTable.ItemName(gem));
            Popup.Object.GetWidget<XList>("Attribute").FillEffects(GemController.GetGemEffect(gem));
            OfferActions(Popup.Object, gem);
        });
    }
}
