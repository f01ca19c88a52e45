using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Ui;

// The server has done what nobody heard of.
public sealed partial class StaleScreenTests
{
    /// <summary>A screen, what it asks for, and the button that does. It hears itself of refusals.</summary>
    private static readonly (string Screen, string Action, string Button)[] s_orders =
    [
        ("CelebrationParkUI", "ActivityAction.diceWalk", "TurnInfo/row/OneBtn"),
        ("DivinationUI", "FeedAction.divineLottery", "TurnBtn"),
        ("FateDiceUI", "LuckyDiceAction.luckyDice", "btn_freePlay"),
        ("TrapWorkShopUI", "BuildingAction.trainTraps", "TrainingBtn"),
        ("UseItemsUI", "ItemAction.useAllItem", "use"),
    ];

    private readonly FaultPlan _faults = new();

    [Fact]
    public void What_was_ordered_shows_once_its_lost_answer_has_come()
    {
        _game.Show(InLateGame);
        List<string> faults = [];
        foreach (var (screen, action, button) in s_orders)
        {
            if (!Open(screen))
                _game.Show(screen);
            _faults.Http(action, new Fault.LostReply(), times: 3);
            Tap(screen, button);
            AwaitServer(orNotice: true);
            GameHost.Current.Run(0.5f, 0.1f);
            if (UIMgr.instance.IsUIActive("CommonTipUI"))
                Tap("CommonTipUI", "Close");
            else
                faults.Add($"{screen} doesn't ask for {action}");
            GameHost.Current.Run(3, 0.1f);
            Settle();
            GameHost.Current.Run(3, 0.1f);
            Settle();
            faults.AddRange(Owned(Store).Except(Owned(OnServer())).Select(own => $"{action} leaves {own}"));
            if (Look(screen) is { Count: > 0 } open && Open(screen))
                faults.AddRange(Compare(open, Look(screen)).Select(difference => $"{action}: {difference}"));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static JsonTree Store => GlobalManager.main_actor!.GetPropController().m_jsonTree;

    private static void Tap(string screen, string button)
    {
        GameHost.Current.Run(0.5f, 0.1f);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(screen)!.Need(button));
        GameHost.Current.Run(0.5f, 0.1f);
    }

    private static IEnumerable<string> Owned(JsonTree player) =>
    [
        $"stamina {player.GetInt("stamina")} {player.GetInt("re_st")}",
        .. player.SubTree("user_info.score").Select(static good => $"{good.Key} {good.Value}"),
        .. player.SubTree("bagView.item_list").Select(static item => $"{item.Key} {item.Value}"),
        .. player.SubTree("soldier_list").SubTrees().Select(static kind => $"{kind.Key} {kind.Row.GetInt("curnum")}"),
    ];

    private JsonTree OnServer() => JsonTree.Parse(_game.Server.Transactions.Run(static tx => tx.Sql.Value<string>(
        "SELECT data FROM players WHERE id = (SELECT MAX(id) FROM players WHERE id < @0)", Lords.FirstNpcId)))!;
}
