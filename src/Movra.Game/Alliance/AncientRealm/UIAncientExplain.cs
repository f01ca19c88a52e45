/*
 * Builds the activity list from the ancient_activity table and sends each tap through ClickItem to
 * the screen of that activity. UpdateUI sets the period and the travel buttons from the clock and
 * the castle's location, then calls UpdateItem for the cells. OnStart wires up the travel buttons
 * and a badge listener that leads back to UpdateUI. Entering, returning and switching the view
 * each check the castle's state again on tap.
 */
namespace Movra.Game;

/// <summary>
/// The main screen of the ancient realm: buttons to enter and leave the realm, and its five activities.
/// </summary>
public class UIAncientExplain : RealmScreen
{
    /// <summary>
    /// These are row keys of ancient_activity. A key that is not listed here opens the store in
    /// ClickItem, so a new activity needs its own constant and case.
    /// </summary>
    private const string BigEvents = "1", Tasks = "2", Rebuild = "3", Ranking = "4";

    /// <summary>
    /// Badge keys by activity. An activity without an entry shows no badge.
    /// </summary>
    private static readonly Dictionary<string, string> s_redPoints = new()
    {
        [BigEvents] = GuideController.A_YuanGuDaShiJi, [Tasks] = GuideController.A_RongYuZhiZhan,
        [Rebuild] = GuideController.A_ZhongZhiChengCheng,
    };

    public static void ShowUI() => Open("AncientExplainUI");

    /// <summary>Whether the ancient kingdom has been rebuilt, or the time for donations is over.</summary>
    public static bool isFinishDonate() => World.DonateView is var donation && donation.GetInt("state") == 3
        && (donation.GetInt("value") >= WorldController.GetDonateTarget(3) || donation.GetInt("stateEndTime") < Now);

    /// <summary>
    /// Picks the action first and runs it afterwards. Only the rebuilding is refused here while the
    /// realm is closed; the other screens open at any time.
    /// </summary>
    public static void ClickItem(string id)
    {
        Action open = id switch
        {
            BigEvents => UIAncientBigEvent.ShowUI,
            Tasks => UIAncientTask.Show,
            Rebuild => World.IsOpenAncient() ? UIAncientKingdomRebuild.ShowUI : static () =>
                ShowMessage("world_boss_1002"),
            Ranking => UIRankAncientHonor.Show,
            _ => UIAncientStore.Show,
        };
        open();
    }

    public override void OnShow(XEvent e)
    {
        // Refreshes the badge states before the base class shows the screen, as UpdateItem only
        // reads them.
        World.UpdateAncientRed();
        base.OnShow(e);
    }

    public override void UpdateUI()
    {
        var (start, end, castleLocation) =
            (World.GetAncientStartTime(), World.GetAncientEndTime(), World.GetCurAncientActivityState());
        // Both ends count as running, and a start of 0 means that no period is known.
        var isRunning = start > 0 && Now >= start && Now <= end;
        SetActive("btn_goto", isRunning && castleLocation == CAAS.NO_JOIN);
        SetActive("btn_return", isRunning && castleLocation == CAAS.IN_ANCIENT);
        SetText("label_time_des", start > 0 ? FormatDates(start, end) : "");
        ShowPeriod(start, end, "holycity_42");
        UpdateItem();
    }

    /// <summary>
    /// The rebuilding row is dropped once isFinishDonate holds, so the list can be one cell shorter
    /// than the table.
    /// </summary>
    public void UpdateItem() => List("list").Fill(
        Table("ancient_activity").SubTrees().Where(static activity => activity.Key != Rebuild || !isFinishDonate()),
        (cell, activity) =>
        {
            var (id, row) = activity;
            cell.Name = id;
            cell.GetWidget<Picture>("tex").Texture = ResourceManager.LoadTexture(
                "texture/ancient/" + row.GetString("bg"));
            cell.Need<Button>().SetButtonSpriteName(row.GetString("card"));
            cell.SetTextKey("label_title", row.GetString("title"));
            cell.SetTextKey("label_des", row.GetString("desc"));
            cell.SetActive("point", s_redPoints.TryGetValue(id, out var redPointKey)
                && RedPoints.GetAncientRedOpenState(redPointKey));
            cell.SetListener(() => ClickItem(id));
            // The rebuilding and the store have no period of their own here. For them, and for a
            // closed realm, the countdown and the over label are left untouched.
            if (id is not (BigEvents or Tasks or Ranking) || !World.IsOpenAncient())
                return;
            // Tasks and big events share a start time but end separately.
            var (start, end) = id == Ranking ? (World.GetAncientRankStartTime(), World.GetAncientRankEndTime())
                : (World.GetAncientTaskStartTime(),
                    id == Tasks ? World.GetAncientTaskEndTime() : World.GetAncientBigEventEndTime());
            // Before the start the countdown gets 0 and the over label shows. With start 100 and
            // end 200, time 150 gives 50 seconds, and time 200 gives 0 with the label.
            cell.StartCountdown("ContainerRemainTime", Now < start ? 0 : end - Now, UpdateAfterCountdown);
            cell.SetActive("label_over", Now < start || Now >= end);
        });

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", static () => ShowRules("desc_ancient_battleground"));
        OnTap("btn_goto", static () =>
        {
            // A result of 0 means that the move is allowed.
            if (World.CheckCanMoveToAncient(true) == 0)
                UIAncientEnter.ShowUI();
        });
        OnTap("btn_return", () =>
        {
            if (World.CanReturnOldKingdom(true) == 0)
                ConfirmCastleMove(static () =>
                    UIResetLordGenius.Show("TRANSFER_RANDOM", "TRANSFER_RANDOM", World.MoveOutAncient));
        });
        OnTap("btn_change", SwitchRealm);
        // Redraws when the badge of the whole event changes. It is set after the badges of the single activities, so
        // one redraw shows them all.
        RedPoints.SetEventListener(
            $"RedPointOpenState.{GuideController.A_Ancient_Node}{GuideController.A_AncientWar}", this, _ =>
            {
                if (IsActive())
                    NextFrameOnce(nameof(UpdateUI), _ => UpdateUI());
            });
    }

    private static void SwitchRealm()
    {
        // Without a castle in the event there is nothing to switch between, so the tap does
        // nothing. From the home kingdom the target is the ancient kingdom, and otherwise the
        // source kingdom. The world map is opened from the callbacks, after the switch has been
        // answered.
        if (World.GetCurAncientActivityState() is not CAAS.NO_JOIN and var castleLocation)
        {
            World.SwitchKingdomAndAncientPos(
                castleLocation == CAAS.IN_KINGDOM ? World.GetAncientKingdomId() : World.GetSourceKidInAncient(), _ =>
                {
                    UIMgr.instance.CloseUI("MiniWorldUI");
                    UICloudLoading.Show(true, static _ => UIWorldMap.Show(null));
                });
        }
    }
}
