/*
 * Show requests the war data and opens the screen from the reply, so UpdateUI can read times,
 * kingdoms and scores that are already stored. Polling needs no callback: the controller stores
 * each reply and fires UpdateCrossWarUI, and the listener set in OnStart redraws the screen. Each
 * kingdom gets a row, whose button leads home or into an enemy kingdom.
 */
namespace Movra.Game;

/// <summary>
/// Shows the time and the kingdoms of the war between kingdoms, with buttons to invade an enemy kingdom or return home.
/// </summary>
public class UICrossWarInfo : RealmScreen
{
    private static CrossWarController War => Player.GetCrossWarController();

    public static void Show() => War.RequestCrossWarInfo(static _ => Open("CrossWarInfoUI"));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Poll(static () => War.RequestCrossWarInfo(null));
    }

    public override void UpdateUI()
    {
        ShowPeriod(War.GetOpenTime(), War.GetEndTime());
        // An open time of 0 means that no war is known, so the label stays empty instead of
        // showing a date made from 0.
        SetText("label_time_des", War.GetOpenTime() > 0
            ? FormatDates(War.GetOpenTime(), War.GetEndTime(), "MM/dd HH:mm") : "");
        List("list").Fill(War.GetCrossWarKingdomList(), (row, kingdom) =>
        {
            var isHome = kingdom == War.GetPreKid();
            // Reads the cached result, which UpdateCrossWarState renews before it fires the event
            // that redraws this screen.
            var isAway = War.IsJoinCrossWar(false);
            row.GetComponent<Sprite>().SetSpriteName(isHome ? "card_blue" : "card_red");
            row.SetText("name", Text("teleport_function_39", $"#{kingdom}"));
            row.SetText("score", Text("word_integral") + $"{Store.GetInt($"crossWarView.scores.{kingdom}"):N0}");
            row.SetActive("here", kingdom == PlayerInfo.k_lord);
            if (kingdom == PlayerInfo.k_lord)
                return;
            // With home kingdom 7 and the castle in 12, row 12 has already returned above, row 7
            // offers the way back, and other rows offer an invasion, with an action only between
            // open_time and end_time.
            if (isHome)
                row.ShowActionButton("btn", "btn_lvse", Text("crossbattle_return"),
                    isAway ? War.RequestMoveOutCrossWarKingdom : null);
            else
                row.ShowActionButton("btn", "btn_chengse", Text("crossbattle_invade"),
                    War.isCrossWarTime() ? () => Invade(kingdom) : null);
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", UICrossWarTips.Show);
        OnTap("personal", static () => UICrossWarRewardInfo.Show("personal"));
        OnTap("union", static () => UICrossWarRewardInfo.Show("union"));
        OnTap("ranking", static () => UIRank.Show(RankingFormat.CrossWar, "CrossWar_3"));
        Player.GetEventController().SetEventListener(CommonEventName.UpdateCrossWarUI, this, _ => UpdateUI());
    }

    private static void Invade(int kingdom)
    {
        // Only the result 0 lets the move go on; with another result no request is made.
        if (World.CanReturnOldKingdom(true) == 0)
            War.RequestMoveInCrossWarKingdom(kingdom);
    }
}
