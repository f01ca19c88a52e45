namespace Movra.Game;

/// <summary>
/// Base class of screens with a filtered grid of the player's gems, and a detail panel for the tapped gem.
/// </summary>
public abstract class GemScreen : LordScreen
{
    public const string Feature = "GEM";

    private string _selectedGem = "";

    protected XBagPopDetail Popup => xWidget<XBagPopDetail>("EquipPopDetail");
    protected XSelectGemTypeBar Filter => xWidget<XSelectGemTypeBar>("XSelectGemTypeBar");

    private ScrollView Scroll => xWidget<ScrollView>("Scroll View");

    protected abstract void UpdateGems();

    /// <summary>Sets up the buttons of the detail panel for a gem.</summary>
    protected abstract void SetupPanelButtons(SceneObject panel, string gem);

    /// <param name="minBoxes">The minimum number of boxes, including empty ones.</param>
    protected void ShowGems(List<string> gems, int minBoxes, bool withRedPoints)
    {
        // Remembers the gem whose detail panel is open, to open the panel again after the redraw.
        var openGem = Popup.Object.ActiveSelf ? _selectedGem : "";
        Popup.CloseEquipDetail();
        List("gemList").FillBoxes(gems, minBoxes, (box, gem) =>
        {
            box.ShowItem(gem, Items.GetItemCount(gem), () => OpenPanel(box, gem))
                .SetRedPoint(withRedPoints && Gems.CanCompose(gem));
            box.Need<XZubViewBox>().SetTLLblText($"Lv.{GemController.GetLvById(gem)}");
            if (gem == openGem)
                NextFrameOnce(nameof(OpenPanel), _ => OpenPanel(box, gem));
        });
    }

    /// <summary>Redraws after the filter or tab has changed: closes the detail panel and scrolls to the top.</summary>
    protected void RedrawFromTop(Action draw)
    {
        Popup.CloseEquipDetail();
        draw();
        Scroll.ResetPosition();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Popup.Init(Scroll);
        Filter.Init(() => RedrawFromTop(UpdateGems));
    }

    private void OpenPanel(SceneObject box, string gem)
    {
        _selectedGem = gem;
        XZubViewBox.s_current = box.GetComponent<XZubViewBox>();
        Popup.PopEquipDetail(box, () =>
        {
            Scroll.SetSceneObjectToTop(box, -8);
            Popup.Object.SetText("Name", ItemTable.ItemName(gem));
            Popup.Object.GetWidget<XList>("Attribute").FillEffects(GemController.GetGemEffect(gem));
            SetupPanelButtons(Popup.Object, gem);
        });
    }
}
