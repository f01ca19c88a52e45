namespace Movra.Game;

/// <summary>Sends the requests of the lucky dice game and updates its badge. The server rolls the dice.</summary>
public class DiceController : ActivityControllerBase
{
    public const string View = "luckyDiceView";

    private const string ThemeEntryPath = "themeActivity.theme_data.28", ThrowCountPath = View + ".lucky_dice_num";

    private static JsonTree Rules => Table("kelda_rule");

    public static void DebugLogDifferentMoney(JsonTree money, JsonTree oldMoney)
    {
        var difference = new JsonTree();
        foreach (var key in money.GetKeys().Where(key => money.GetInt(key) != oldMoney.GetInt(key)))
            difference[key] = oldMoney.GetInt(key) - money.GetInt(key);
        Log.Error("money difference:" + difference);
    }

    public void LuckyDiceView(UIEventCallback? cb) =>
        Send("LuckyDiceAction.luckyDiceView", new JsonTree(), cb, reply => SetStored(View, reply));

    public void RollDice(Action<JsonTree, string>? cb) =>
        SendWithStatus("LuckyDiceAction.luckyDice", new JsonTree(), cb,
            reply => StoreReply(reply, (ThrowCountPath, Store.GetInt(ThrowCountPath) + 1)));

    public void GiveUpLuckyDice(UIEventCallback? cb) =>
        Send("LuckyDiceAction.giveUpLuckyDice", new JsonTree(), cb, EndChallenge);

    public void GetLuckyDiceReward(UIEventCallback? cb) =>
        Send("LuckyDiceAction.getLuckyDiceReward", new JsonTree(), cb, EndChallenge);

    /// <summary>Continues with the next level instead of claiming the prizes won so far.</summary>
    public void GiveUpReward(UIEventCallback? cb) =>
        Send("LuckyDiceAction.giveUpReward", new JsonTree(), cb, reply => StoreReply(reply));

    /// <summary>Replaces the game's prizes with new ones.</summary>
    public void RefreshLuckyDice(UIEventCallback? cb) => Send(
        "LuckyDiceAction.refreshLuckyDice", new JsonTree(), cb,
        reply => StoreReply(reply, (View + ".refresh_num", reply.GetInt("refresh_num"))));

    /// <summary>Updates the game's badge from the data sent at login.</summary>
    public void CheckLoginDiceRedPoint() => UpdateRedPoint(GetStored(ThemeEntryPath + ".info"));

    /// <summary>Updates the game's badge.</summary>
    public void CheckDiceRedPoint() => UpdateRedPoint(Store.GetSubJsonTree(View));

    protected override void OnStart()
    {
        base.OnStart();
        Listen(ThrowCountPath, CheckDiceRedPoint);
        CheckLoginDiceRedPoint();
    }

    private void UpdateRedPoint(JsonTree? counts)
    {
        if (!GetStored(ThemeEntryPath).IsEmpty && GlobalManager.IS_NEW_MAP)
            RedPoints.SetHandleState("themeActivities.28",
                counts != null && counts.GetInt("lucky_num") < Rules.GetInt("dice_max")
                    && counts.GetInt("lucky_dice_num") < Rules.GetInt("dice_free"));
    }

    private void EndChallenge(JsonTree reply) =>
        StoreReply(reply,
            (View + ".lucky_num", Math.Min(Rules.GetInt("dice_max"), Store.GetInt(View + ".lucky_num") + 1)),
            (ThrowCountPath, 0));

    private void StoreReply(JsonTree reply, params ReadOnlySpan<(string Path, int Value)> counters)
    {
        var changes = new JsonTree { [View + ".reward"] = reply.GetSubJsonTree("reward"),
            [View + ".grid"] = reply.GetSubJsonTree("grid") };
        foreach (var (path, value) in counters)
            changes[path] = value;
        Store.UpdatePropertySet(changes);
    }
}
