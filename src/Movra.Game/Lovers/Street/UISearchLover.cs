using static Movra.Game.LoverController;

namespace Movra.Game;

/// <summary>
/// The street, where the player searches for companions and townspeople. Its layers scroll at different speeds to give
/// an impression of depth.
/// </summary>
public class UISearchLover : LoverScreen
{
    private const float SpeedStep = 0.14f, BlinkSeconds = 0.85f;

    private float moveSpeed;
    private ColorTween? m_blink;

    /// <summary>
    /// The result of a search. It is shown once the street has scrolled to the house of the person met, or when the
    /// screen closes before that.
    /// </summary>
    private JsonTree? _pendingResult;

    /// <summary>The scroll speed of each layer relative to the front layer, the object "layer1".</summary>
    public float[] MoveScale { get; set; } = [1];

    public int LayerWidth { get; set; } = 2470;

    private ScrollView Street => xWidget<ScrollView>("street");

    private float ScrollOffset => Street.Panel.ClipOffset.X;

    public static void Show() => Open("SearchLoverUI");

    /// <summary>Lists everybody met in a search of the whole street, and the gifts received.</summary>
    public static void ShowSummary(List<JsonTree> finds)
    {
        var gifts = new JsonTree();
        UIRule.Show(RULE_TYPE.COMMON, string.Join('\n', finds.SelectMany(find => SummarizeFind(find, gifts))),
            "build_name_B35");
        if (!gifts.IsEmpty)
            UIMgr.instance.eventService.SetEventListener(
                "ui_close.RuleUI", Lovers, _ => UITaskReward.ShowGetRewardsFlowToTopLeft(gifts, null, null),
                once: true);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        if (HasPlayer)
            ShowPendingResult();
        if (UIMgr.instance.IsUIActive("LoverUI"))
            PlayMusic(HallMusic);
        else
            UIMain.PlayMusic();
        EndGuidance(TASK_SUB_TYPE.GIRL_FIND);
    }

    [Callable]
    public void FindOne(JsonTree reply) => StartRoutine(ScrollToResult(reply));

    [Callable]
    public void FindAll(List<JsonTree> rewards)
    {
        AllowTaps();
        ShowSummary(rewards);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("tipsBtn", static () => ShowRules("visit_1"));
        OnTap("addBtn", AddLuck);
        OnTap("onceBtn", () => Search(Lovers.RequestFindOne));
        OnTap("allBtn", () => Search(Lovers.RequestFindAll));
        OnTap("buyBtn", static () => UIUseLoverItem.Show(FIND_NUM_ITEM, GetMaxRefills("SEARCH", 6), null));
        CloseOnTap("HallBtn", UILover.Show);
        RedrawOn(UpdateLuck, "ladyInfo.LuckyNum");
        RedrawOn(UpdateFind, "ladyInfo.FindNum", "user_info.vip_lv");
        UIMgr.instance.eventService.SetEventListener("ui_close.SearchLoverPlotUI", this, _ =>
        {
            if (IsActive())
                PointToNextStep();
        });
        Street.Moved = MoveLayer;
        foreach (var (key, _) in Table("street_building").SubTrees())
        {
            SetText(key, Text("girl_" + key));
            OnTap(key, () => UISearchLoverBuildPanel.Show(key));
        }
    }

    protected override void Draw()
    {
        Lovers.RequestCheckNewLady(null);
        AllowTaps();
        StopBlinking();
        UpdateFind();
        UpdateLuck();
        PlayMusic("sound/bgm/XF1");
        PointToNextStep();
    }

    private static IEnumerable<string> SummarizeFind(JsonTree find, JsonTree gifts)
    {
        var id = find.GetString("Id");
        var hasJoined = find.GetInt("Flag") == 1;
        var row = GetCompanionRow(id);
        var name = Lovers.NameOf(id);
        if (row.GetInt("type") == 1)
        {
            yield return Lovers.IsMarried(id) && !hasJoined
                ? Text("quick_visit_lover2", name, row.GetInt("train_add_intimacy"))
                : Text("quick_visit_lover1", name, row.GetInt("train_add"));
            if (hasJoined)
                yield return Text("quick_visit_lover3", name);
        }
        foreach (var gift in JsonTree.ToID_CountArray(find.SubTree("Reward")))
        {
            var item = Table("item").SubTree(gift.id);
            gifts.AddInt(gift.id, gift.count);
            yield return Text(
                "quick_visit_npc", name,
                $"{XColorTable.ItemQualityToBBCode(item.GetInt("quality"))}{Text(item.GetString("name"))}[-] x{gift.count}");
        }
    }

    private static void AddLuck()
    {
        var luckPerItem = Table("item").GetInt(LUCK_NUM_ITEM + ".effect.luck");
        var missingLuck = MaxLuck - Lovers.GetCurLuck();
        if (luckPerItem > missingLuck)
            ShowMessage("msg_max_LUCK");
        else
            UIUseLoverItem.Show(LUCK_NUM_ITEM, DivideOrZero(missingLuck, luckPerItem), null);
    }

    /// <summary>
    /// Whether the player has ever searched the street. A story that has just ended doesn't prove it, because a story
    /// also appears when a companion joins.
    /// </summary>
    private static bool HasSearched => Player.GetTaskController().GetGrowTaskProcessValue(TASK_SUB_TYPE.GIRL_FIND) > 0;

    private void PointToNextStep() => PointIfGuided(TASK_SUB_TYPE.GIRL_FIND, HasSearched ? "Close" : "onceBtn");

    private void AllowTaps() => SetActive("noClick", false);

    private void Search(Action<Action?> request)
    {
        if (Lovers.GetCurFind() < 1)
            return;
        SetActive("noClick", true);
        request(AllowTaps);
    }

    /// <summary>
    /// Stops a house from blinking. Restarts the animation first, which restores the original colour.
    /// </summary>
    private void StopBlinking()
    {
        m_blink?.Restart();
        m_blink?.Enabled = false;
    }

    private void MoveLayer()
    {
        for (var i = 1; i < MoveScale.Length; i++)
            xSubObject($"layer{i + 1}").Need<LayoutBox>().Left = (int)MathF.Round(ScrollOffset * (1 - MoveScale[i]));
    }

    private void ShowPendingResult()
    {
        if (_pendingResult is { } find)
            UISearchLoverPlot.Show(find);
        _pendingResult = null;
    }

    private IEnumerator ScrollToResult(JsonTree find)
    {
        _pendingResult = find;
        var houseName = GetCompanionRow(find.GetString("Id")).GetString("building");
        var house = xSubObject(houseName).Need<LayoutBox>();
        var viewWidth = Street.Panel.ViewSize.X;
        var scale = MoveScale[Table("street_building").GetInt(houseName + ".layer") - 1];
        var target = Math.Clamp((house.Left.GetValueOrDefault() + (house.Width - viewWidth) / 2) / scale, 0,
            LayerWidth - viewWidth);
        Street.StopMomentum();
        // The speed is never reset, so only the first search scrolls gradually. Later searches jump to the house.
        do
        {
            moveSpeed += SpeedStep;
            Street.MoveContent(new Vector2((ScrollOffset - target) * Math.Min(1, moveSpeed), 0));
            yield return null;
        }
        while (moveSpeed < 1);
        m_blink = house.Object.NeedInChildren<ColorTween>();
        m_blink.Restart();
        yield return Wait.Seconds(BlinkSeconds);
        StopBlinking();
        ShowPendingResult();
        AllowTaps();
    }

    private void UpdateFind()
    {
        var searches = Lovers.GetCurFind();
        var countdown = xWidget<XCountdown>("lastTime");
        var maySearchAll = Store.GetInt("user_info.vip_lv") >= VIPController.GetVipLimitLv("search_a");
        SetText("unlockLabel", Text("visit_all_vip", VIPController.GetVipLimitLv("search_a")));
        SetActive("unlockLabel", searches >= 1 && !maySearchAll);
        SetActive("allBtn", searches >= 1 && maySearchAll);
        SetActive("onceBtn", searches >= 1);
        SetActive("buyBtn", searches < 1);
        countdown.StopCountDown();
        if (searches < 1)
            countdown.StartCountdown(Lovers.FindRecoverRemainning(), null, false);
        else
            SetText("lastTime", $"{searches}/{MaxAutoFind}");
    }

    private void UpdateLuck()
    {
        var luck = Lovers.GetCurLuck();
        SetText("numLab",
            NameValue("visit_3", $"[{(luck < MaxAutoLuck ? "ffe5c4" : "09ac01")}]{luck}[-]/{MaxAutoLuck}"));
    }
}
