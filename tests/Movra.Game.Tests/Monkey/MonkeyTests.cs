using System.Text.RegularExpressions;
using Movra.Server;
using Xunit.Abstractions;

namespace Movra.Game.Tests.Monkey;

/// <summary>
/// Plays the whole game with random taps. MOVRA_MONKEY, as "SEED STEPS", sets another seed and length. The steps of
/// each game are written to a log file next to the tests' assembly.
/// </summary>
public sealed class MonkeyTests(ITestOutputHelper output)
{
    private static readonly int[] s_seedAndSteps =
        [.. (Environment.GetEnvironmentVariable("MOVRA_MONKEY") ?? "1 1000").Split(' ').Select(int.Parse)];

    /// <summary>
    /// Faults after which client and server still have to agree: the server either does nothing, or repeats its reply
    /// when the request is sent again.
    /// </summary>
    private static readonly Fault[] s_faults =
    [
        new Fault.HttpStatus(500), new Fault.Closed(), new Fault.ErrorCode("Maincity_86"), new Fault.LostReply(),
        new Fault.Text("<html>"), new Fault.TruncatedReply(),
    ];

    /// <summary>
    /// Patterns of findings that aren't faults: with a single hero, the arrows of a list lead back to the same hero,
    /// and only the server knows whether a large order at the exchange can be paid.
    /// </summary>
    private static readonly string[] s_expectedFindings =
    [
        "tap on .*/(pre|next)HeroBtn$", "/ExchangeItemsUI/.*/use is refused", "^ShopAction.resolveStoreBuy is offered",
    ];

    /// <summary>The buttons that leave a screen which the back key doesn't close, the most reliable first.</summary>
    private static readonly string[] s_exitButtons = ["enter_game", "Close", "World"];

    private static readonly (string List, string Count)[] s_comparedLists =
    [
        ("user_info.score", ""), ("bagView.item_list", ""),
        ("soldier_list", ".sum"), ("soldier_list", ".curnum"), ("soldier_list", ".hurt"),
        ("techView.tech", ""), ("genius", ""), ("heroView.had", ".lv"), ("heroView.had", ".star"),
        ("maincity.building_list", ".build_lv"),
    ];

    private readonly List<string> _steps = [];
    private readonly Dictionary<string, string> _findings = [];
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
    public void Random_taps_cause_no_errors_always_lead_back_to_the_city_and_keep_client_and_server_in_step(
        string stage, bool hasFaults)
    {
        _hasFaults = hasFaults;
        var random = new Random(s_seedAndSteps[0] * 100 + stage[0] + (hasFaults ? 50 : 0));
        using var game = new MonkeyGame(stage, random);
        var monkey = new Monkey(game, random);
        for (var step = 1; step <= s_seedAndSteps[1]; step++)
        {
            if (hasFaults && random.Next(15) == 0)
                game.Faults.Http(null, s_faults[random.Next(s_faults.Length)], times: random.Next(2) == 0 ? 1 : 3);
            if (hasFaults && random.Next(100) == 0)
                PerformStep(game, () => CloseSocket(game));
            if (random.Next(150) == 0)
                PerformStep(game, () => Sleep(game, random.Next(60, 30_000)));
            PerformRandomStep(game, monkey);
            if (step % 100 == 0)
                GoToCity(game, monkey);
        }
        game.Faults.Clear();
        GoToCity(game, monkey);
        CompareClientAndServer(game);

        output.WriteLine($"{monkey.TappedScreens.Count} screens: {string.Join(' ', monkey.TappedScreens)}");
        File.WriteAllLines(
            Path.Combine(AppContext.BaseDirectory, $"monkey-{s_seedAndSteps[0]}-{stage}-{hasFaults}.log"), _steps);
        Assert.True(_findings.Count == 0, string.Join("\n\n", _findings.Values));
    }

    /// <summary>
    /// Lets time pass as if the machine slept. In games with network faults, the connection drops first, and the
    /// server's messages are lost.
    /// </summary>
    private string Sleep(MonkeyGame game, int seconds)
    {
        if (_hasFaults)
            game.CloseSocket();
        game.Sleep(seconds);
        return $"sleep {seconds} s";
    }

    private static string CloseSocket(MonkeyGame game)
    {
        game.CloseSocket();
        return "the socket drops";
    }

    private void PerformRandomStep(MonkeyGame game, Monkey monkey)
    {
        PerformStep(game, monkey.PerformRandomAction);
        if (monkey.FindDeadButton() is { } button)
            RecordFinding($"nothing happens at a tap on {button}");
    }

    private void PerformStep(MonkeyGame game, Func<string> step)
    {
        var shownBefore = game.ShownCount;
        var description = step();
        game.Run(0.4f);
        _steps.Add(
            $"{description} -> {string.Join(' ', ListOpenScreens())}{string.Concat(game.Messages.Select(message => $"\n  says: {message}"))}");
        if (game.FindVagueMessage(shownBefore) is { } refusal)
            RecordFinding($"{description} is refused with \"{refusal}\"");
        game.Messages.Clear();
        var errors = game.TakeErrors();
        if (_hasFaults)
            errors.RemoveAll(MonkeyGame.IsNetworkError);
        // Ignores the errors of a login that network faults have broken: the cause, and the report that names this
        // cause.
        if (_hasFaults
            && Regex.Match(string.Concat(errors), "Error Login +error=(.+?) +method") is { Success: true } loginError)
            errors.RemoveAll(error => error.Contains(loginError.Groups[1].Value));
        errors.ForEach(RecordFinding);
    }

    /// <summary>
    /// Returns to the city by the back key and by buttons that close a screen. Where neither helps, as in a battle or
    /// the tutorial, random steps may.
    /// </summary>
    private void GoToCity(MonkeyGame game, Monkey monkey)
    {
        for (var i = 0; i < 600 && !IsInCity; i++)
        {
            if (i % 8 > 4)
                PerformRandomStep(game, monkey);
            else
                PerformStep(game, i % 8 < 4 ? GoBack : TapExitButton);
        }
        if (!IsInCity)
            RecordFinding(
                $"no way back from {GlobalManager.instance.currentState?.name}, with {string.Join(' ', ListOpenScreens())}");

        static string GoBack()
        {
            if (UIMgr.instance.alreadyShowPanel())
                UIMgr.instance.OnEscape();
            return "back";
        }

        static string TapExitButton() =>
            "tap " + s_exitButtons.FirstOrDefault(name => Monkey.Tap(o => o.Name == name || o.Parent?.Name == name));
    }

    private void CompareClientAndServer(MonkeyGame game)
    {
        // Gives the client time to repeat a refused request that completes a construction.
        game.Run(32);
        // Copies the client's data first, because the server's reply changes them.
        var client = GlobalManager.main_actor!.GetPropController().m_jsonTree.Clone();
        var server = game.FetchPlayerData();
        foreach (var (list, count) in s_comparedLists)
        {
            var keys = new[] { client,
                server }.SelectMany(data => (data.GetSubJsonTree(list) ?? JsonTree.Empty).Keys).Distinct();
            foreach (var path in keys.Select(key => $"{list}.{key}{count}")
                .Where(path => client.GetInt64(path) != server.GetInt64(path)))
                RecordFinding($"{path}: the client has {client.GetInt64(path)}, the server {server.GetInt64(path)}");
        }
    }

    private static IEnumerable<string> ListOpenScreens() =>
        UIMgr.desktopRoot.GetComponentsInChildren<XUI>(includeInactive: false).Select(screen => screen.uiName);

    /// <summary>
    /// Records a finding, unless it is expected or already known. The game goes on, so that one run finds all faults.
    /// </summary>
    private void RecordFinding(string finding)
    {
        if (!Array.Exists(s_expectedFindings, pattern => Regex.IsMatch(finding, pattern)))
            _findings.TryAdd(finding[..Math.Min(160, finding.Length)],
                $"{finding}\n  after step {_steps.Count}: {string.Join("\n    ", _steps.TakeLast(5))}");
    }
}
