using System.Numerics;
using Movra.Engine.Web;
using Movra.Engine.Widgets;
using Movra.Shot;
using static Movra.Game.Tests.Monkey.Monkey;

namespace Movra.Game.Tests.Ui;

/// <summary>Opens every screen once and collects its faults. Shared by the tests that check all screens.</summary>
public sealed class AllScreensFixture : IDisposable
{
    private const float SecondsBetweenClicks = 0.16f;

    private static readonly string[] s_currencySprites = ["diamond", "D", "G", "W", "S", "I", "R", "M"];

    private readonly SampleGame _game = new();

    /// <summary>
    /// The buttons that may charge the player, each with its screen and its path. The paths lack digits, so that the
    /// same button in all rows of a list counts only once.
    /// </summary>
    private readonly List<(string Screen, string Button)> _priceButtons = [];

    public AllScreensFixture()
    {
        foreach (var screen in _game.Screens)
        {
            Faults.AddRange(_game.Show(screen).Select(fault => $"{screen}: {fault}"));
            _priceButtons.AddRange(FindPriceButtons().Select(GetPathWithoutDigits).Distinct()
                .Select(button => (screen, button)));
            Faults.AddRange(_game.SignOut().Select(fault => $"{screen}, left by signing out: {fault}"));
        }
    }

    public List<string> Faults { get; } = [];

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Presses each price button twice, without confirmation dialogs. Returns the buttons that charged the player, each
    /// with the last press that did so: 1 or 2.
    /// </summary>
    public List<(string Screen, string Button, int LastPress)> DoubleClickPriceButtons()
    {
        foreach (var purpose in Enum.GetValues<ZubShopController.EUseDiamondTipFlag>())
            ZubShopController.SilenceDiamondTip(purpose);
        var chargedButtons = new List<(string, string, int)>();
        foreach (var (screen, button) in _priceButtons)
        {
            if (LocateButton(screen, button) is not { } position)
                continue;
            var isFirstPressCharged = PressAndCheckCost(position);
            if (PressAndCheckCost(position))
                chargedButtons.Add((screen, button, 2));
            else if (isFirstPressCharged)
                chargedButtons.Add((screen, button, 1));
        }
        return chargedButtons;
    }

    /// <summary>
    /// Reopens a screen and returns the position of a button on it, or null if the button isn't there this time.
    /// </summary>
    private Vector2? LocateButton(string screen, string button)
    {
        _game.Show(screen);
        return FindPriceButtons().Find(candidate => GetPathWithoutDigits(candidate) == button) is { } candidate
            ? PixelOf(candidate) : null;
    }

    /// <summary>
    /// Clicks at a position and waits for the replies. Returns whether the click cost the player any resource or item.
    /// </summary>
    private static bool PressAndCheckCost(Vector2 position)
    {
        var (goodsBefore, sentBefore) = (CountGoods(), WebService.Current.MessagesSent);
        PointerEvents.Current.Click(position);
        // Runs frames of almost no length while the client waits for the server, so that the next press still counts as
        // part of a double click.
        for (var frame = 0; frame < 10 || GlobalManager.requestMgr.isBusy; frame++)
        {
            GameHost.Current.RunFrame(0.0001f);
            WebService.Current.WaitForActivity();
        }
        GameHost.Current.Run(SecondsBetweenClicks);
        // Waits for replies to socket messages too, because they may also charge the player.
        while (WebService.Current.MessagesSent > sentBefore && WebService.Current.IsBusy)
        {
            GameHost.Current.RunFrame(0.0001f);
            WebService.Current.WaitForActivity();
        }
        var goodsAfter = CountGoods();
        return goodsBefore.Any(entry => goodsAfter.GetValueOrDefault(entry.Key) < entry.Value);
    }

    private static Dictionary<string, long> CountGoods()
    {
        var store = GlobalManager.main_actor!.GetPropController();
        var goods = new Dictionary<string, long> { ["water"] = store.GetInt("churchView.water") };
        foreach (var path in (string[])["user_info.score", "bagView.item_list"])
            foreach (var id in store.GetSubJsonTree(path)?.Keys ?? [])
                goods[id] = store.GetInt64($"{path}.{id}");
        return goods;
    }

    private static List<SceneObject> FindPriceButtons() =>
        UIMgr.desktopRoot.GetComponentsInChildren<Button>(includeInactive: false)
            .FindAll(static button =>
                button.Enabled && (button.Pays || ShowsPrice(button.Object)) && IsReachable(button.Object))
            .ConvertAll(static button => button.Object);

    private static bool ShowsPrice(SceneObject button) =>
        button.GetComponentsInChildren<Sprite>(includeInactive: false)
            .Exists(static icon => s_currencySprites.Contains(icon.Image))
        || button.GetComponentsInChildren<Label>(includeInactive: false)
            .Exists(static label => label.Text.Contains(Localization.Get("free_shop"), StringComparison.Ordinal));
}
