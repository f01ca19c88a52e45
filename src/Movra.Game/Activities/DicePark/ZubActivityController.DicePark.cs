namespace Movra.Game;

// The dice park: its requests, its data and its badge.
public partial class ZubActivityController
{
    private const string DiceParkPath = "diceParkView", ParkThemePath = ThemeDataPath + ThemeType.Park,
        ParkShopPath = ThemeDataPath + ThemeType.ParkStore;

    /// <summary>Whether there is a dice park that the player can't enter until his castle has been upgraded.</summary>
    private bool needCastleUpgradeCallBack;

    private bool HasDicePark => GlobalManager.IS_NEW_MAP && !GetStored(ParkThemePath).IsEmpty;

    /// <summary>Whether today's free throw is still available.</summary>
    public static bool HasFreeThrow(JsonTree view) =>
        TimeMgr.instance.GetServerDateString(view.GetInt("last_time"),
            "yyyyMMdd") != TimeMgr.instance.GetServerDateString(Now, "yyyyMMdd");

    public void DiceParkView(UIEventCallback? cb) =>
        Send("ActivityAction.diceParkView", new JsonTree(), cb, reply => SetStored(DiceParkPath, reply));

    /// <param name="id">The number of laps that the chest requires.</param>
    public void DiceReward(string id, UIEventCallback? cb) =>
        Send("ActivityAction.diceReward", JsonTree.Create("id", id), cb, StoreThrow);

    /// <param name="type">1 for one throw, 2 for ten.</param>
    public void DiceWalk(int type, Action<JsonTree, string>? cb) =>
        SendWithStatus("ActivityAction.diceWalk", JsonTree.Create("type", type), cb, StoreThrow);

    /// <summary>Stores the counters that a reply contains.</summary>
    public void SetDiceParkView(JsonTree? dice)
    {
        var changes = new JsonTree();
        foreach (var key in (string[])["last_time", "c", "rewardFlag"])
            if (dice?.GetObject(key) is { } value)
                changes[$"{DiceParkPath}.{key}"] = value;
        if (changes.IsEmpty)
            return;
        Store.UpdatePropertySet(changes);
        CheckCelebrationParkRedPoint(GetStored(DiceParkPath));
    }

    /// <summary>
    /// Updates the number of tokens that the dice park's shop shows. The shop keeps its own copy
    /// instead of reading the number from the bag.
    /// </summary>
    public void SetExchangingColorfulEggsNum(List<JsonTree>? syncItem)
    {
        const string TokenCountPath = ParkShopPath + ".consume_item_num";
        var tokenId = Store.GetString(ParkShopPath + ".consume_item_id");
        foreach (var change in syncItem ?? [])
            if (tokenId.Length > 0 && change.GetString("itemId") == tokenId)
                Store.SetInt(TokenCountPath, Math.Max(0, Store.GetInt(TokenCountPath) + change.GetInt("diff")),
                    fireEvent: false);
    }

    /// <summary>Updates the dice park's badge.</summary>
    public void CheckCelebrationParkRedPoint(JsonTree? diceParkView)
    {
        if (HasDicePark && diceParkView is { IsEmpty: false } view)
            RedPoints.SetHandleState(ThemeNode + ThemeType.Park, HasFreeThrow(view) || Table("touzi_circle").GetKeys()
                .Exists(laps => view.GetInt("c") >= laps.AsNumber() && view.GetInt("rewardFlag." + laps) != 1));
    }

    /// <summary>Updates the dice park's badge from the data sent at login.</summary>
    public void CheckCelebrationParkLoginRedPoint()
    {
        if (IsDiceParkOpen())
            CheckCelebrationParkRedPoint(GetStored(ParkThemePath + ".info"));
    }

    /// <summary>Loads the dice park if the player can enter it.</summary>
    public void LoginReqDiceParkView()
    {
        if (IsDiceParkOpen())
            DiceParkView(null);
    }

    private void WatchDicePark()
    {
        Listen(DiceParkPath, () => CheckCelebrationParkRedPoint(GetStored(DiceParkPath)));
        Listen(CastleLevel, () =>
        {
            if (needCastleUpgradeCallBack)
                LoginReqDiceParkView();
        });
        CheckCelebrationParkLoginRedPoint();
    }

    /// <summary>
    /// Whether the player can enter the dice park. Also updates <see cref="needCastleUpgradeCallBack"/>.
    /// </summary>
    private bool IsDiceParkOpen()
    {
        needCastleUpgradeCallBack = HasDicePark && !IsUnlocked("DICE");
        return HasDicePark && !needCastleUpgradeCallBack;
    }

    private void StoreThrow(JsonTree reply)
    {
        SetDiceParkView(reply.GetSubJsonTree("dice"));
        SetExchangingColorfulEggsNum(reply.GetSubJsonTreeList("syncItem"));
    }
}
