namespace Movra.Game;

/// <summary>
/// The dice park, a board game: dice move a marker around a loop of prizes, and completed laps open chests.
/// </summary>
public class UICelebrationPark : ThemeGame
{
    public const string Screen = "CelebrationParkUI";

    private const string DiceItem = "DICE";
    private const int MultiThrowCount = 10;

    private RollSoloDice? m_dice;

    protected override string RulesKey => "item_desc_DICE_2";

    private static JsonTree ParkData => Store.GetSubJsonTree("diceParkView") ?? JsonTree.Empty;

    private static bool IsThrowFree => ZubActivityController.HasFreeThrow(ParkData);

    private static int DiceCount => Items.GetItemCount(DiceItem);

    private TurnReward Board => xWidget<TurnReward>("TurnInfo");

    public static void Show(string title)
    {
        if (UIMgr.instance.IsUIActive(Screen))
            return;
        var wasTabSelected = UIThemeActivities.IsTabSelected(Screen);
        Activities.DiceParkView(reply =>
        {
            reply["title"] = title;
            if (!wasTabSelected || UIThemeActivities.IsTabSelected(Screen))
                UIMgr.instance.ShowUI(Screen, reply);
        });
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("park");
        SetText("PromptDes", e.ps.GetString("title"));
        BaseRollDice.Preview<RollSoloDice>(xWidget<XModelPreviewer>("XModelPreviewer"), "preview_Solo_Dice",
            "ui/SoloDiceModel",
            die => (m_dice = die).SetDiceInitNum());
        Board.UpdateItems(Table("touzi"));
        if (ParkData.GetInt("s") > Table("touzi").Count)
            GlobalManager.LogError("data is error:" + ParkData);
        Board.InitStep(ParkData.GetInt("s"));
        UpdateRewardInfo();
        SetActive("Mask", false);
        Object.StartCountdownUntil(ParkData.GetInt("e_t"), () =>
        {
            ShowMessage("event_over", true);
            OnEscape();
        });
        OnResync(() => Activities.DiceParkView(WhileOpen(_ =>
        {
            if (xSubObject("Mask").ActiveSelf)
                return;
            Board.InitStep(ParkData.GetInt("s"));
            UpdateRewardInfo();
        })));
    }

    public override void OnClose(XEvent e)
    {
        m_dice = null;
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("OneBtn", () => Throw(1, IsThrowFree ? 0 : 1));
        OnTap("TenBtn", () => Throw(2, MultiThrowCount));
        Listen(ZubActivityController.NewDay, UpdateRewardInfo);
    }

    private void UpdateRewardInfo()
    {
        var laps = ParkData.GetInt("c");
        var chests = Table("touzi_circle").SubTrees().ToList();
        xButton("OneBtn").SetTextKey(IsThrowFree ? "free_shop" : "word_onetime");
        SetText("ProgressValue", $"{Text("word_reward_mission")}\n{laps}");
        xWidget<ProgressBar>(
            "TaskProgress").Value = (float)chests.Count(chest => laps >= chest.Key.AsNumber()) / chests.Count;
        List("Boxes").Fill(chests, (box, chest) =>
        {
            var (isReached, isTaken) = (laps >= chest.Key.AsNumber(), ParkData.GetInt("rewardFlag." + chest.Key) == 1);
            box.ShowChest(chest.Key.AsNumber(), chest.Row, isTaken,
                isReached && !isTaken ? () => OpenChest(chest.Key) : null);
        });
    }

    private void OpenChest(string laps)
    {
        UIMgr.instance.PlaySound("sound/click_finish", OtherManager.Voice_Building_Task);
        Activities.DiceReward(laps, WhileOpen(reply =>
        {
            FlyToPlayer(reply.GetSubJsonTreeList("syncItem"));
            UpdateRewardInfo();
        }));
    }

    private void FlyToPlayer(List<JsonTree> syncItem) =>
        Items.FlowAddItemToPosition(syncItem,
            UIMgr.UIWorldPosToDesktopPos(xSubObject("RecyclePoint").Transform.Position));

    private void Throw(int throwType, int price)
    {
        if (m_dice == null)
            return;
        if (DiceCount < price)
        {
            UIBuyItems.ShowUI(DiceItem, price - DiceCount, null, xSubObject("ThrowNum/icon").Transform.Position);
            return;
        }
        SetActive("Mask", true);
        Activities.DiceWalk(throwType, (reply, status) =>
        {
            if (status == "ok" && reply.GetIntList("dice_list") is [.., var lastThrow] throws)
                StartPrizeAnimation(() => Walk(throws, lastThrow), () =>
                    ShowPrizes(reply.GetSubJsonTreeList("syncItem")));
            else if (this != null)
                SetActive("Mask", false);
        });
    }

    private void Walk(List<int> throws, int lastThrow)
    {
        UpdateRewardInfo();
        if (m_dice == null)
        {
            EndWalk();
            return;
        }
        ThemeViews.PlaySound("sound_throwing_dice");
        m_dice.Roll(lastThrow, () => Board.Turn(throws, EndWalk));

        void EndWalk()
        {
            SetActive("Mask", false);
            EndPrizeAnimation();
        }
    }

    private void ShowPrizes(List<JsonTree> syncItem) => UICommonReward.Show(syncItem, _ =>
    {
        if (this != null)
            FlyToPlayer(syncItem);
        ThemeViews.PlaySound("sound_success1");
    }, "word_reward");
}
