namespace Movra.Game;

/// <summary>Lists the lord's equipment sets (suits), with a card for each.</summary>
public class UILordSuit : LordScreen
{
    /// <summary>The suit that was opened last; its card stays highlighted.</summary>
    private string _lastOpened = "";

    private static SuitController Suits => Player.Need<SuitController>();
    private UICenterXListOnScrollView CardCarousel => xWidget<UICenterXListOnScrollView>("suits");

    public static void Show() =>
        Suits.GetSuitActivatyProgress(
            new XUIEventCallback(null, static reply => UIMgr.instance.ShowUI("LordSuitUI", reply)));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
        CardCarousel.Recenter(0, instant: true);
    }

    [Callable]
    public void UpdataData() => Suits.GetSuitActivatyProgress(new XUIEventCallback(this, _ => UpdateUI()));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("preBtn", CardCarousel.CenterPre);
        OnTap("nextBtn", CardCarousel.CenterNext);
        CardCarousel.SetListener((_, count, index) =>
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
            var progress = Store.GetSubJsonTree("pokedex." + suit.Key) ?? JsonTree.Empty;
            var star = progress.GetInt("star");
            var parts = SuitController.GetConfigCurrentSuitPartCfg(suit.Key).Count;
            var upgradedParts = progress.SubTree("part").GetKeys()
                .Count(part => SuitController.IsPartUpgraded(part, progress.GetInt("part." + part), star));
            card.SetSprite("SuitIcon", suit.Row.GetString("icon"));
            card.SetText("SuitName", SuitController.GetNameWithStar(suit.Row.GetString("item_name"), star));
            card.SetTextKey("SuitDesc", suit.Row.GetString("item_desc"));
            card.SetText("progressValue", $"{upgradedParts}/{parts}");
            card.GetWidget<ProgressBar>("progressBar").Value = (float)upgradedParts / Math.Max(1, parts);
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
