namespace Movra.Game;

// The dice park.
public partial class ZubActivityController
{
    private const string DicePark = "diceParkView", ParkTheme = ThemeData + ThemeType.Park,
        ParkStore = ThemeData + ThemeType.ParkStore;

    /// <summary>There is a park, but the castle is too small for it yet.</summary>
    private bool needCastleUpgradeCallBack;

    private bool HasDicePark => GlobalManager.IS_NEW_MAP && !Stored(ParkTheme).IsEmpty;

    /// <summary>One throw a day costs no die.</summary>
    public static bool IsFreeThrowDue(JsonTree view) =>
        TimeMgr.instance.GetServerDateString(view.GetInt("last_time"),
            "yyyyMMdd") != TimeMgr.instance.GetServerDateString(Now, "yyyyMMdd");

    public void DiceParkView(UIEventCallback? cb) =>
        Send("ActivityAction.diceParkView", new JsonTree(), cb, reply => Change(DicePark, reply));

    /// <param name="id">The laps that the chest asks for.</param>
    public void DiceReward(string id, UIEventCallback? cb) =>
        Send("ActivityAction.diceReward", JsonTree.Create("id", id), cb, NoteWalk);

    /// <param name="type">1 for one throw, 2 for ten.</param>
    public void DiceWalk(int type, Action<JsonTree, string>? cb) =>
        TrySend("ActivityAction.diceWalk", JsonTree.Create("type", type), cb, NoteWalk);

    public void SetDiceParkView(JsonTree? dice)
    {
        var changes = new JsonTree();
        foreach (var key in (string[])["last_time", "c", "rewardFlag"])
            if (dice?.GetObject(key) is { } value)
                changes[$"{DicePark}.{key}"] = value;
        if (changes.IsEmpty)
            return;
        Store.UpdatePropertySet(changes);
        CheckCelebrationParkRedPoint(Stored(DicePark));
    }

    /// <summary>The park's store keeps its own count of what it takes.</summary>
    public void SetExchangingColorfulEggsNum(List<JsonTree>? syncItem)
    {
        const string Eggs = ParkStore + ".consume_item_num";
        var egg = Store.GetString(ParkStore + ".consume_item_id");
        foreach (var change in syncItem ?? [])
            if (egg.Length > 0 && change.GetString("itemId") == egg)
                Store.SetInt(Eggs, Math.Max(0, Store.GetInt(Eggs) + change.GetInt("diff")), fireEvent: false);
    }

    public void CheckCelebrationParkRedPoint(JsonTree? diceParkView)
    {
        if (HasDicePark && diceParkView is { IsEmpty: false } view)
            RedPoints.SetHandleState(ThemeNode + ThemeType.Park, IsFreeThrowDue(view) || Table("touzi_circle").GetKeys()
                .Exists(laps => view.GetInt("c") >= laps.AsNumber() && view.GetInt("rewardFlag." + laps) != 1));
    }

    public void CheckCelebrationParkLoginRedPoint()
    {
        if (IsDiceParkOpen())
            CheckCelebrationParkRedPoint(Stored(ParkTheme + ".info"));
    }

    public void LoginReqDiceParkView()
    {
        if (IsDiceParkOpen())
            DiceParkView(null);
    }

    private void WatchDicePark()
    {
        Listen(DicePark, () => CheckCelebrationParkRedPoint(Stored(DicePark)));
        Listen(CastleLevel, () =>
        {
            if (needCastleUpgradeCallBack)
                LoginReqDiceParkView();
        });
        CheckCelebrationParkLoginRedPoint();
    }

    private bool IsDiceParkOpen()
    {
        needCastleUpgradeCallBack = HasDicePark && !IsUnlocked("DICE");
        return HasDicePark && !needCastleUpgradeCallBack;
    }

    private void NoteWalk(JsonTree reply)
    {
        SetDiceParkView(reply.GetSubJsonTree("dice"));
        SetExchangingColorfulEggsNum(reply.GetSubJsonTreeList("syncItem"));
    }
}
