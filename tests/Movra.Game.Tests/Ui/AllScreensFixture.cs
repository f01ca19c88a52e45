using System.Numerics;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Shot;
using static Movra.Game.Tests.Monkey.Monkey;

namespace Movra.Game.Tests.Ui;

/// <summary>Goes once through all screens, for the tests that look at every one.</summary>
public sealed class AllScreensFixture : IDisposable
{
    private const float DoubleClickSeconds = 0.16f;

    private static readonly string[] s_money = ["diamond", "D", "G", "W", "S", "I", "R", "M"];

    private readonly SampleGame _game = new();

    /// <summary>The buttons that have a price or are free for now, by screen and kind.</summary>
    private readonly List<(string Screen, string Button)> _prices = [];

    public AllScreensFixture()
    {
        foreach (var screen in _game.Screens)
        {
            Faults.AddRange(_game.Show(screen).Select(fault => $"{screen}: {fault}"));
            _prices.AddRange(Prices().Select(KindOf).Distinct().Select(button => (screen, button)));
            Faults.AddRange(_game.SignOut().Select(fault => $"{screen}, left by signing out: {fault}"));
        }
    }

    public List<string> Faults { get; } = [];

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Presses every price twice, for a player whom nobody asks any more, and tells with which press each was last
    /// paid.
    /// </summary>
    public List<(string Screen, string Button, int Times)> DoubleClickPrices()
    {
        foreach (var purpose in Enum.GetValues<ZubShopController.EUseDiamondTipFlag>())
            ZubShopController.SilenceDiamondTip(purpose);
        var paid = new List<(string, string, int)>();
        foreach (var (screen, button) in _prices)
        {
            if (Find(screen, button) is not { } at)
                continue;
            var isPaid = Pays(at);
            if (Pays(at))
                paid.Add((screen, button, 2));
            else if (isPaid)
                paid.Add((screen, button, 1));
        }
        return paid;
    }

    /// <summary>Where a button is on a screen that is opened anew; null if it isn't there this time.</summary>
    private Vector2? Find(string screen, string button)
    {
        _game.Show(screen);
        return Prices().Find(price => KindOf(price) == button) is { } price ? PixelOf(price) : null;
    }

    /// <summary>Presses, waits for the answer, and tells whether the player has less of anything then.</summary>
    private static bool Pays(Vector2 at)
    {
        var (before, sent) = (Goods(), WebService.Current.MessagesSent);
        PointerEvents.Current.Click(at);
        // While the server works, the game's time nearly stands.
        for (var frame = 0; frame < 10 || GlobalManager.requestMgr.isBusy; frame++)
        {
            GameHost.Current.RunFrame(0.0001f);
            WebService.Current.WaitForActivity();
        }
        GameHost.Current.Run(DoubleClickSeconds);
        // A message has gone out by now, and its answer may tell a price, too.
        while (WebService.Current.MessagesSent > sent && WebService.Current.IsBusy)
        {
            GameHost.Current.RunFrame(0.0001f);
            WebService.Current.WaitForActivity();
        }
        var after = Goods();
        return before.Any(good => after.GetValueOrDefault(good.Key) < good.Value);
    }

    private static Dictionary<string, long> Goods()
    {
        var store = GlobalManager.main_actor!.GetPropController();
        var goods = new Dictionary<string, long> { ["water"] = store.GetInt("churchView.water") };
        foreach (var path in (string[])["user_info.score", "bagView.item_list"])
            foreach (var id in store.GetSubJsonTree(path)?.Keys ?? [])
                goods[id] = store.GetInt64($"{path}.{id}");
        return goods;
    }

    private static List<SceneObject> Prices() =>
        UIMgr.desktopRoot.GetComponentsInChildren<Button>(includeInactive: false)
            .FindAll(static button =>
                button.Enabled && (button.Pays || ShowsPrice(button.Object)) && IsReached(button.Object))
            .ConvertAll(static button => button.Object);

    private static bool ShowsPrice(SceneObject button) =>
        button.GetComponentsInChildren<Sprite>(includeInactive: false)
            .Exists(static icon => s_money.Contains(icon.Image))
        || button.GetComponentsInChildren<Label>(includeInactive: false)
            .Exists(static line => line.Text.Contains(Localization.Get("free_shop"), StringComparison.Ordinal));
}
