using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Ui;

// The server has done what nobody heard of, and the player asks no more for it.
public sealed partial class OpenScreenTests
{
    /// <summary>
    /// A screen, what it asks for, and the button that does. Some ask about the price first. What the answers would begin
    /// or open are fights, draws and pages.
    /// </summary>
    private static readonly (string Screen, string Action, string Button)[] s_orders =
    [
        ("BarracksBuildingInfoUI", "BuildingAction.immediatelyBuildingUpgrade", "SpeedDiamondBtn"),
        ("HeroUI", "HeroAction.UpLv", "UpgradeBtn"),
        ("PubLotteryUI", "FeedAction.lottery", "OnceBtn"),
        ("GetLevelRewardUI", "HighAttackAction.reward", "btnGet"),
        ("SevenDayTaskUI", "SevenTaskAction.getSevenTask", "list/0/TakeBtn"),
        ("ShipShopUI", "BuildingAction.boatShop", "items/0/buy"),
        ("LordSuitPartUI", "LordAction.activePokedex", "ActivationBtn"),
        ("FateDiceUI", "LuckyDiceAction.refreshLuckyDice", "btn_refresh"),
        ("StrongestUnionUI", "GroupAction.groupWarehouseView", "UnionWarehouseBtn"),
        ("DupTeamUI", "AttackAction.attackPreInfo", "OK"),
    ];

    private readonly FaultPlan _faults = new();

    [Fact]
    public void What_was_given_up_neither_begins_nor_opens_and_what_was_done_shows()
    {
        _game.Show(InLateGame);
        List<string> faults = [];
        foreach (var (screen, action, button) in s_orders)
        {
            if (!Open(screen))
                _game.Show(screen);
            _faults.Http(action, new Fault.LostAnswer(), times: 3);
            Tap(screen, button);
            if (UIMgr.instance.IsUIActive("BuyItemMessageBox"))
                Tap("BuyItemMessageBox", "btn");
            while (GlobalManager.requestMgr.isBusy && !UIMgr.instance.IsUIActive("CommonTipUI"))
            {
                WebService.Current.Rest();
                GameHost.Current.Frame(0.001f);
            }
            if (!UIMgr.instance.IsUIActive("CommonTipUI"))
            {
                faults.Add($"{screen} doesn't ask for {action}");
                continue;
            }
            Tap("CommonTipUI", "Close");
            var before = OpenScreens();
            GameHost.Current.Run(3, 0.1f);
            Settle();
            GameHost.Current.Run(3, 0.1f);
            Settle();
            faults.AddRange(OpenScreens().Except(before).Select(other => $"{action} opens {other}"));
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

    private List<string> OpenScreens() =>
        [.. _game.Screens.Where(static name => name != "AutoHiddenMessageUI" && UIMgr.instance.IsUIActive(name))];

    private static IEnumerable<string> Owned(JsonTree player) =>
    [
        $"stamina {player.GetInt("stamina")} {player.GetInt("re_st")}",
        .. player.Branch("user_info.score").Select(static good => $"{good.Key} {good.Value}"),
        .. player.Branch("bagView.item_list").Select(static item => $"{item.Key} {item.Value}"),
        .. player.Branch("soldier_list").Branches().Select(static kind => $"{kind.Key} {kind.Row.GetInt("curnum")}"),
    ];

    private JsonTree OnServer() => JsonTree.Parse(_game.Server.Turns.Run(static turn => turn.Rows.Value<string>(
        "SELECT data FROM players WHERE id = (SELECT MAX(id) FROM players WHERE id < @0)", Lords.FirstSeeded)))!;
}
