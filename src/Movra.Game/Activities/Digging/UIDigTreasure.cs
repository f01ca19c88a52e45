namespace Movra.Game;

/// <summary>A slot machine: each dig costs a shovel and spins five pictures, and equal pictures win a prize.</summary>
public class UIDigTreasure : EventScreen
{
    public const string Screen = "DigTreasureUI";

    private const string Shovel = ZubActivityController.Shovel;
    private const int CellCount = 5, MinToHighlight = 3;
    private const float WinnerScale = 1.2f;

    private readonly List<string> _pictures = [];
    private readonly Sprite[] _cells = new Sprite[CellCount];

    /// <summary>The index of the first cell that is still spinning. All cells after it are spinning, too.</summary>
    private int _firstSpinning = CellCount;

    private bool _canDig = true;

    /// <summary>Prizes that haven't been added to the player's items yet, because they haven't been shown.</summary>
    private List<ID_Count> _pendingPrizes = [];

    public UIDigTreasure() => m_waitInterval = 0.05f;

    private static JsonTree Treasure => Store.GetSubJsonTree(ZubActivityController.TreasurePath) ?? JsonTree.Empty;

    public static void Show() => Activities.requestTreasureData(static _ => UIMgr.instance.ShowUI(Screen));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("dig");
        SetText("label_value", Table("kelda_rule").GetInt("mineral_cost", 1));
        StopSpinning();
        UpdateJackpot();
        UpdateWinners();
    }

    public override void OnClose(XEvent e)
    {
        StopSmartUpdate();
        StopEffects();
        if (GlobalManager.main_actor != null && !GlobalManager.isQuitting)
            AddPendingPrizes();
        base.OnClose(e);
    }

    public override void OnEscape()
    {
        if (_canDig)
            CloseUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        _pictures.AddRange(Table("mineral").SubTrees().SelectMany(static group => group.Row.SubTrees())
            .Select(static row => row.Row.GetString("picture_key")).Distinct());
        for (var i = 0; i < CellCount; i++)
            _cells[i] = xSubObject($"item_{i + 1}").GetWidget<Sprite>("picture");
        OnTap("DetailBtn", static () => ShowRules("ALCHEMY_play_event1"));
        OnTap("Close", OnEscape);
        OnTap("btn_wabao", Dig);
        // During a dig, the new jackpot is only shown when the pictures have stopped, because it would reveal a win.
        Store.SetPropertyChangeEventListener(ZubActivityController.TreasurePath + ".jackPot", this, _ =>
        {
            if (_canDig)
                UpdateJackpot();
        });
        // Forgets the pending prizes of an item when the server sends its new total, because the total already includes
        // them.
        Store.SetPropertyChangeEventListener("user_info.score.D", this, _ => ForgetPending("D"));
        Store.SetPropertyChangeEventListener($"{BagPath}.{Shovel}", this, _ => ForgetPending(Shovel));

        void ForgetPending(string item) => _pendingPrizes.RemoveAll(prize => prize.id == item);
    }

    protected override void SmartUpdate()
    {
        for (var i = _firstSpinning; i < CellCount; i++)
            _cells[i].Image = _pictures[GlobalManager.random.Next(_pictures.Count - 1)];
    }

    private void UpdateJackpot() => SetText("label_socre", $"{Treasure.GetInt("jackPot"):N0}");

    private void UpdateWinners() => List("list").Fill(Treasure.GetSubJsonTreeList("playInfo"), (row, winner) =>
    {
        var tag = winner.GetString("playUnionName");
        DrawPortrait(row, "head", winner.GetString("head"),
            winner.GetInt("p_head") == 1 ? winner.GetString("playId") : null);
        row.SetText("label_name", Markup.Escape((tag.Length > 0 ? $"[{tag}]" : "") + winner.GetString("userName")));
        row.SetText("label_num", $"{winner.GetInt("playWinAmount"):N0}");
        row.GetWidget<XAge>("label_time").SetTime(winner.GetInt("playWinTime"));
    });

    private void SetDigBtnState(bool on)
    {
        _canDig = xButton("btn_wabao").Enabled = on;
        xWidget<Widget>("btn_wabao").SetGrey(!on);
        foreach (var counter in Object.GetComponentsInChildren<XItemValueAdd>())
            counter.canClick = on;
    }

    /// <summary>Shows the pictures of the last dig, and enables the dig button.</summary>
    private void StopSpinning()
    {
        var lastPictures = Treasure.GetStringList("lastIconIdAry");
        StopSmartUpdate();
        _firstSpinning = CellCount;
        for (var i = 0; i < CellCount; i++)
            _cells[i].Image = lastPictures.ElementAtOrDefault(i) is { Length: > 0 } picture
                ? picture : _pictures[i % _pictures.Count];
        SetDigBtnState(true);
    }

    private void StopEffects()
    {
        SetActive("wabao_yanhua", false);
        for (var i = 0; i < CellCount; i++)
        {
            _cells[i].Object.SetScale(1);
            xSubObject($"item_{i + 1}").SetActive("wabao_xunhuan", false);
        }
    }

    private void Dig()
    {
        StopEffects();
        if (Items.GetItemCount(Shovel) < 1)
        {
            UIBuyItems.ShowUI(Shovel, 1, static _ => { }, xSubObject("item_HOE/icon").Transform.Position);
            return;
        }
        ThemeViews.PlaySound("sound_slot_1");
        SetDigBtnState(false);
        _firstSpinning = 0;
        StartSmartUpdate();
        Activities.requestDigTreasure(Shovel, 1, reply =>
        {
            _pendingPrizes.AddRange(
                reply.Goods("winIconAry").Where(static prize => ZubActivityController.IsCreditedLate(prize.id)));
            if (this != null && IsActive())
                StartRoutine(PlayDig(reply));
            else
                AddPendingPrizes();
        }, failed: () =>
        {
            if (this != null)
                StopSpinning();
        });
    }

    private IEnumerator PlayDig(JsonTree dig)
    {
        var pictures = dig.GetStringList("lastIconIdAry");
        for (var i = 0; i < CellCount; i++)
        {
            yield return Wait.Seconds(1);
            _firstSpinning = i + 1;
            if (pictures.ElementAtOrDefault(i) is not { Length: > 0 } picture)
                continue;
            _cells[i].Image = picture;
            ThemeViews.PlaySound("sound_slot_2");
            UIMgr.instance.PlayFX(_cells[i], "ui/zhuanpan_bom", 0.5f);
        }
        yield return Wait.Seconds(0.5f);
        HighlightWin(dig, pictures);
        yield return Wait.Seconds(1);
        ShowWinIcon(dig.SubTree("winIconAry"));
        StopSpinning();
    }

    private void HighlightWin(JsonTree dig, List<string> pictures)
    {
        UpdateJackpot();
        var (mostFrequent, count) =
            pictures.CountBy(static picture => picture).OrderByDescending(static entry => entry.Value)
            .FirstOrDefault();
        foreach (var (i, picture) in pictures.Take(CellCount).Index())
        {
            _cells[i].Object.SetScale(picture == dig.GetString("winPicture") ? WinnerScale : 1);
            xSubObject($"item_{i + 1}").SetActive("wabao_xunhuan", count >= MinToHighlight && picture == mostFrequent);
        }
        if (count >= MinToHighlight)
            ThemeViews.PlaySound("sound_slot_3");
        if (dig.GetInt("isWinBig") != 1)
            return;
        ThemeViews.PlaySound("sound_slot_4");
        SetActive("wabao_yanhua", true);
        UpdateWinners();
    }

    private void ShowWinIcon(JsonTree prizes)
    {
        if (prizes.IsEmpty)
            return;
        UISpecialReward.ShowUI(prizes, _ =>
        {
            AddPendingPrizes();
            UITaskReward.Show(prizes, null, 0, 0, UITaskReward.FlowType.ToMainUI, default, null, null, 0);
        });
    }

    private void AddPendingPrizes()
    {
        var prizes = _pendingPrizes;
        _pendingPrizes = [];
        prizes.ForEach(static prize => Items.AddItemData(prize.id, prize.count));
    }
}
