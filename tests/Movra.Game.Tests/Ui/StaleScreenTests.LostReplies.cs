using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Ui;

// Tests requests that the server has carried out although the client never received the reply.
public sealed partial class StaleScreenTests
{
    /// <summary>The tested requests, each with the screen that sends it and the path of the button to tap.</summary>
    private static readonly (string Screen, string Action, string Button)[] s_requests =
    [
        ("CelebrationParkUI", "ActivityAction.diceWalk", "TurnInfo/row/OneBtn"),
        ("DivinationUI", "FeedAction.divineLottery", "TurnBtn"),
        ("FateDiceUI", "LuckyDiceAction.luckyDice", "btn_freePlay"),
        ("TrapWorkShopUI", "BuildingAction.trainTraps", "TrainingBtn"),
        ("UseItemsUI", "ItemAction.useAllItem", "use"),
    ];

    private readonly FaultPlan _faults = new();

    [Fact]
    public void Results_of_a_request_are_shown_although_its_reply_was_lost()
    {
        _game.Show(LateGameScreen);
        List<string> faults = [];
        foreach (var (screen, action, button) in s_requests)
        {
            if (!Open(screen))
                _game.Show(screen);
            _faults.AddHttpFault(action, new Fault.LostReply(), times: 3);
            Tap(screen, button);
            WaitForServer(orNotice: true);
            GameHost.Current.Run(0.5f, 0.1f);
            if (UIMgr.instance.IsUIActive("CommonTipUI"))
                Tap("CommonTipUI", "Close");
            else
                faults.Add($"{screen} doesn't notice the lost reply to {action}");
            GameHost.Current.Run(3, 0.1f);
            WaitForUpdates();
            GameHost.Current.Run(3, 0.1f);
            WaitForUpdates();
            faults.AddRange(DescribeGoods(ClientData).Except(DescribeGoods(ReadServerData()))
                .Select(outdated => $"{action} leaves {outdated}"));
            if (ReadWidgets(screen) is { Count: > 0 } openWidgets && Open(screen))
                faults.AddRange(Compare(openWidgets, ReadWidgets(screen))
                    .Select(difference => $"{action}: {difference}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static JsonTree ClientData => GlobalManager.main_actor!.GetPropController().m_jsonTree;

    private static void Tap(string screen, string button)
    {
        GameHost.Current.Run(0.5f, 0.1f);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(screen)!.Need(button));
        GameHost.Current.Run(0.5f, 0.1f);
    }

    private static IEnumerable<string> DescribeGoods(JsonTree player) =>
    [
        $"stamina {player.GetInt("stamina")} {player.GetInt("re_st")}",
        .. player.SubTree("user_info.score").Select(static resource => $"{resource.Key} {resource.Value}"),
        .. player.SubTree("bagView.item_list").Select(static item => $"{item.Key} {item.Value}"),
        .. player.SubTree("soldier_list").SubTrees()
            .Select(static soldiers => $"{soldiers.Key} {soldiers.Row.GetInt("curnum")}"),
    ];

    private JsonTree ReadServerData() => JsonTree.Parse(_game.Server.Transactions.Run(static tx => tx.Sql.Value<string>(
        "SELECT data FROM players WHERE id = (SELECT MAX(id) FROM players WHERE id < @0)", Lords.FirstNpcId)))!;
}
