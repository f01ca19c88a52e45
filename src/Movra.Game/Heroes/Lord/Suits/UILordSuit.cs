namespace Movra.Game;

/// <summary>Lists the lord's suits of equipment, with a card for each.</summary>
public class UILordSuit : LordScreen
{
    /// <summary>The suit that was opened last; its card stays highlighted.</summary>
    private string _lastOpened = "";

    private static SuitController Suits => Player.Need<SuitController>();
    private UICenterXListOnScrollView Pages => xWidget<UICenterXListOnScrollView>("suits");

    public static void Show() =>
        Suits.GetSuitActivatyProgress(
            new XUIEventCallback(null, static reply => UIMgr.instance.ShowUI("LordSuitUI", reply)));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
        Pages.Recenter(0, instant: true);
    }

    [Callable]
    public void UpdataData() => Suits.GetSuitActivatyProgress(new XUIEventCallback(this, _ => UpdateUI()));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("preBtn", Pages.CenterPre);
        OnTap("nextBtn", Pages.CenterNext);
        Pages.SetListener((_, count, index) =>
        {
            SetActive("preBtn", index > 0);
            SetActive("nextBtn", index < count - 1);
        });
        RedrawOn(UpdateUI, "pokedex");
        RedrawOnRedPoints(UpdateUI, "lord.suit");
    }

    private void UpdateUI()
    {
        var suits = ConfigManager.Table("lord_suit").SubTrees()
            .OrderByDescending(static suit => suit.Row.GetInt("sort"));
        List("suits").Fill(suits, (card, suit) =>
        {
            var own = Store.GetSubJsonTree("pokedex." + suit.Key) ?? JsonTree.Empty;
            var star = own.GetInt("star");
            var parts = SuitController.GetConfigCurrentSuitPartCfg(suit.Key).Count;
            var raised = own.SubTree("part").GetKeys().Count(part => own.GetInt("part." + part) > star);
            card.SetSprite("SuitIcon", suit.Row.GetString("icon"));
            card.SetText("SuitName", SuitController.GetNameWithStar(suit.Row.GetString("item_name"), star));
            card.SetTextKey("SuitDesc", suit.Row.GetString("item_desc"));
            card.SetText("progressValue", $"{raised}/{parts}");
            card.GetWidget<ProgressBar>("progressBar").Value = (float)raised / Math.Max(1, parts);
            card.SetActive("point", RedPoints.IsNeedHandle("lord.suit." + suit.Key));
            card.SetActive("selected", suit.Key == _lastOpened);
            card.SetListener(() =>
            {
                _lastOpened = suit.Key;
                UpdateUI();
                UILordSuitPart.Show(suit.Key, suit.Row.GetString("item_name"));
            });
        });
    }
}
