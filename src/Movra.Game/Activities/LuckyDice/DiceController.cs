namespace Movra.Game;

/// <summary>The lucky dice: its requests and its red point. The server decides every throw.</summary>
public class DiceController : ActivityControllerBase
{
    public const string View = "luckyDiceView";

    private const string Entry = "themeActivity.theme_data.28", Throws = View + ".lucky_dice_num";

    private static JsonTree Rules => Table("kelda_rule");

    public static void DebugLogDifferentMoney(JsonTree money, JsonTree oldMoney)
    {
        var difference = new JsonTree();
        foreach (var key in money.GetKeys().Where(key => money.GetInt(key) != oldMoney.GetInt(key)))
            difference[key] = oldMoney.GetInt(key) - money.GetInt(key);
        Log.Error("money difference:" + difference);
    }

    public void LuckyDiceView(UIEventCallback? cb) =>
        Send("LuckyDiceAction.luckyDiceView", new JsonTree(), cb, reply => Change(View, reply));

    public void RollDice(Action<JsonTree, string>? cb) =>
        TrySend("LuckyDiceAction.luckyDice", new JsonTree(), cb,
            reply => Note(reply, (Throws, Store.GetInt(Throws) + 1)));

    public void GiveUpLuckyDice(UIEventCallback? cb) =>
        Send("LuckyDiceAction.giveUpLuckyDice", new JsonTree(), cb, EndChallenge);

    public void GetLuckyDiceReward(UIEventCallback? cb) =>
        Send("LuckyDiceAction.getLuckyDiceReward", new JsonTree(), cb, EndChallenge);

    /// <summary>Leaves the winnings at stake and goes on to the next level.</summary>
    public void GiveUpReward(UIEventCallback? cb) =>
        Send("LuckyDiceAction.giveUpReward", new JsonTree(), cb, reply => Note(reply));

    public void RefreshLuckyDice(UIEventCallback? cb) => Send(
        "LuckyDiceAction.refreshLuckyDice", new JsonTree(), cb,
        reply => Note(reply, (View + ".refresh_num", reply.GetInt("refresh_num"))));

    public void CheckLoginDiceRedPoint() => Check(Stored(Entry + ".info"));

    public void CheckDiceRedPoint() => Check(Store.GetSubJsonTree(View));

    protected override void OnStart()
    {
        base.OnStart();
        Listen(Throws, CheckDiceRedPoint);
        CheckLoginDiceRedPoint();
    }

    private void Check(JsonTree? counts)
    {
        if (!Stored(Entry).IsEmpty && GlobalManager.IS_NEW_MAP)
            RedPoints.SetHandleState("themeActivities.28",
                counts != null && counts.GetInt("lucky_num") < Rules.GetInt("dice_max")
                    && counts.GetInt("lucky_dice_num") < Rules.GetInt("dice_free"));
    }

    private void EndChallenge(JsonTree reply) =>
        Note(reply, (View + ".lucky_num", Math.Min(Rules.GetInt("dice_max"), Store.GetInt(View + ".lucky_num") + 1)),
            (Throws, 0));

    private void Note(JsonTree reply, params ReadOnlySpan<(string Path, int Value)> counters)
    {
        var changes = new JsonTree { [View + ".reward"] = reply.GetSubJsonTree("reward"),
            [View + ".grid"] = reply.GetSubJsonTree("grid") };
        foreach (var (path, value) in counters)
            changes[path] = value;
        Store.UpdatePropertySet(changes);
    }
}
