using System.Text.RegularExpressions;
using Movra.Server;
using Xunit.Abstractions;

namespace Movra.Game.Tests.Monkey;

/// <summary>
/// The whole game under random taps. MOVRA_MONKEY, as "SEED STEPS", plays other and longer games than those of every
/// run. The steps of each game are written beside the tests' assembly.
/// </summary>
public sealed class MonkeyTests(ITestOutputHelper output)
{
    private static readonly int[] s_play =
        [.. (Environment.GetEnvironmentVariable("MOVRA_MONKEY") ?? "1 1000").Split(' ').Select(int.Parse)];

    /// <summary>
    /// The server does nothing in any of these, or answers again when it is asked again, so the two sides still have to
    /// agree.
    /// </summary>
    private static readonly Fault[] s_faults =
    [
        new Fault.HttpStatus(500), new Fault.Closed(), new Fault.ErrorCode("Maincity_86"), new Fault.LostReply(),
        new Fault.Text("<html>"), new Fault.TruncatedReply(),
    ];

    /// <summary>
    /// What is right all the same: in a list of one hero the arrows lead round to him, and whether a large order at the
    /// exchange can be paid is left to the server.
    /// </summary>
    private static readonly string[] s_right =
    [
        "tap on .*/(pre|next)HeroBtn$", "/ExchangeItemsUI/.*/use is refused", "^ShopAction.resolveStoreBuy is offered",
    ];

    /// <summary>What leads out of a screen that the back key doesn't leave, the surest first.</summary>
    private static readonly string[] s_waysOut = ["enter_game", "Close", "World"];

    private static readonly (string List, string Count)[] s_agreed =
    [
        ("user_info.score", ""), ("bagView.item_list", ""),
        ("soldier_list", ".sum"), ("soldier_list", ".curnum"), ("soldier_list", ".hurt"),
        ("techView.tech", ""), ("genius", ""), ("heroView.had", ".lv"), ("heroView.had", ".star"),
        ("maincity.building_list", ".build_lv"),
    ];

    private readonly List<string> _steps = [];
    private readonly Dictionary<string, string> _found = [];
    private bool _hasFaults;

    private static bool IsInCity => GlobalManager.instance.currentState is CtoCityState { isStartOK: true }
        && UIMgr.instance is { isInputEnabled: true } screens && screens.IsUIActive("UIMainUI")
        && screens.IsUIActive("ZhuChengUI")
        && !screens.alreadyShowPanel();

    [Theory]
    [InlineData("new", false)]
    [InlineData("mid", false)]
    [InlineData("late", false)]
    [InlineData("new", true)]
    [InlineData("mid", true)]
    [InlineData("late", true)]
    public void Nothing_breaks_there_is_a_way_back_to_the_city_and_both_sides_agree(string stage, bool hasFaults)
    {
        _hasFaults = hasFaults;
        var random = new Random(s_play[0] * 100 + stage[0] + (hasFaults ? 50 : 0));
        using var game = new MonkeyGame(stage, random);
        var monkey = new Monkey(game, random);
        for (var step = 1; step <= s_play[1]; step++)
        {
            if (hasFaults && random.Next(15) == 0)
                game.Faults.Http(null, s_faults[random.Next(s_faults.Length)], times: random.Next(2) == 0 ? 1 : 3);
            if (hasFaults && random.Next(100) == 0)
                Do(game, () => DropSocket(game));
            if (random.Next(150) == 0)
                Do(game, () => Sleep(game, random.Next(60, 30_000)));
            Play(game, monkey);
            if (step % 100 == 0)
                GoToCity(game, monkey);
        }
        game.Faults.Clear();
        GoToCity(game, monkey);
        CompareSides(game);

        output.WriteLine($"{monkey.Seen.Count} screens: {string.Join(' ', monkey.Seen)}");
        File.WriteAllLines(
            Path.Combine(AppContext.BaseDirectory, $"monkey-{s_play[0]}-{stage}-{hasFaults}.log"), _steps);
        Assert.True(_found.Count == 0, string.Join("\n\n", _found.Values));
    }

    /// <summary>Where the network has faults, the line is lost meanwhile, and all that the server said.</summary>
    private string Sleep(MonkeyGame game, int seconds)
    {
        if (_hasFaults)
            game.DropSocket();
        game.Sleep(seconds);
        return $"sleep {seconds} s";
    }

    private static string DropSocket(MonkeyGame game)
    {
        game.DropSocket();
        return "the socket drops";
    }

    private void Play(MonkeyGame game, Monkey monkey)
    {
        Do(game, monkey.Step);
        if (monkey.FindDeadButton() is { } button)
            Note($"nothing happens at a tap on {button}");
    }

    private void Do(MonkeyGame game, Func<string> step)
    {
        var shown = game.Shown;
        var what = step();
        game.Run(0.4f);
        _steps.Add(
            $"{what} -> {string.Join(' ', OpenScreens())}{string.Concat(game.Messages.Select(message => $"\n  says: {message}"))}");
        if (game.FindVagueMessage(shown) is { } refusal)
            Note($"{what} is refused with \"{refusal}\"");
        game.Messages.Clear();
        var errors = game.TakeErrors();
        if (_hasFaults)
            errors.RemoveAll(MonkeyGame.IsOfNetwork);
        // A login that the network breaks is rightly reported, with its cause.
        if (_hasFaults
            && Regex.Match(string.Concat(errors), "Error Login +error=(.+?) +method") is { Success: true } login)
            errors.RemoveAll(error => error.Contains(login.Groups[1].Value));
        errors.ForEach(Note);
    }

    /// <summary>
    /// By the back key and what closes a screen; where that doesn't help, as in a battle or under a guide, by any tap.
    /// </summary>
    private void GoToCity(MonkeyGame game, Monkey monkey)
    {
        for (var i = 0; i < 600 && !IsInCity; i++)
        {
            if (i % 8 > 4)
                Play(game, monkey);
            else
                Do(game, i % 8 < 4 ? Back : TapWayOut);
        }
        if (!IsInCity)
            Note(
                $"no way back from {GlobalManager.instance.currentState?.name}, with {string.Join(' ', OpenScreens())}");

        static string Back()
        {
            if (UIMgr.instance.alreadyShowPanel())
                UIMgr.instance.OnEscape();
            return "back";
        }

        static string TapWayOut() =>
            "tap " + s_waysOut.FirstOrDefault(name => Monkey.Tap(o => o.Name == name || o.Parent?.Name == name));
    }

    private void CompareSides(MonkeyGame game)
    {
        // The client asks again for a construction's end that was refused.
        game.Run(32);
        // A reply changes the store, so the client is heard first.
        var kept = GlobalManager.main_actor!.GetPropController().m_jsonTree.Clone();
        var told = game.PlayerOnServer();
        foreach (var (list, count) in s_agreed)
        {
            var keys = new[] { kept,
                told }.SelectMany(side => (side.GetSubJsonTree(list) ?? JsonTree.Empty).Keys).Distinct();
            foreach (var path in keys.Select(key => $"{list}.{key}{count}")
                .Where(path => kept.GetInt64(path) != told.GetInt64(path)))
                Note($"{path}: the client has {kept.GetInt64(path)}, the server {told.GetInt64(path)}");
        }
    }

    private static IEnumerable<string> OpenScreens() =>
        UIMgr.desktopRoot.GetComponentsInChildren<XUI>(includeInactive: false).Select(screen => screen.uiName);

    /// <summary>He plays on, so that one game tells of all its faults, each once.</summary>
    private void Note(string fault)
    {
        if (!Array.Exists(s_right, pattern => Regex.IsMatch(fault, pattern)))
            _found.TryAdd(fault[..Math.Min(160, fault.Length)],
                $"{fault}\n  after step {_steps.Count}: {string.Join("\n    ", _steps.TakeLast(5))}");
    }
}
