using System.Text.RegularExpressions;
using Movra.Server;
using Xunit.Abstractions;

namespace Movra.Game.Tests.Monkey;

/// <summary>
/// Plays the whole game with random taps. The environment variable MOVRA_MONKEY, for example "2 5000", sets the random
/// seed and the number of steps. The steps of each game are written to a log file next to the tests' assembly.
/// </summary>
public sealed class MonkeyTests(ITestOutputHelper output)
{
    private static readonly int[] s_seedAndSteps =
        [.. (Environment.GetEnvironmentVariable("MOVRA_MONKEY") ?? "1 1000").Split(' ').Select(int.Parse)];

    /// <summary>
    /// Network faults after which client and server must still have the same data: the server either ignores the
    /// request, or repeats its reply when the request is sent again.
    /// </summary>
    private static readonly Fault[] s_faults =
    [
        new Fault.HttpStatus(500), new Fault.Closed(), new Fault.ErrorCode("Maincity_86"), new Fault.LostReply(),
        new Fault.Text("<html>"), new Fault.TruncatedReply(),
    ];

    /// <summary>
    /// Patterns of findings that aren't faults. With a single hero, the arrows of a list lead back to the same hero,
    /// and only the server knows whether the player can pay for a large exchange.
    /// </summary>
    private static readonly string[] s_expectedFindings =
    [
        "tap on .*/(pre|next)HeroBtn$", "/ExchangeItemsUI/.*/use is refused", "^ShopAction.resolveStoreBuy is offered",
    ];

    /// <summary>
    /// Names of the buttons that leave a screen which the back key doesn't close, the most reliable first.
    /// </summary>
    private static readonly string[] s_exitButtons = ["enter_game", "Close", "World"];

    private static readonly (string ListPath, string ValuePath)[] s_comparedLists =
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
        string startingState, bool hasFaults)
    {
        _hasFaults = hasFaults;
        var random = new Random(s_seedAndSteps[0] * 100 + startingState[0] + (hasFaults ? 50 : 0));
        using var game = new MonkeyGame(startingState, random);
        var monkey = new Monkey(game, random);
        for (var step = 1; step <= s_seedAndSteps[1]; step++)
        {
            if (hasFaults && random.Next(15) == 0)
                game.Faults.AddHttpFault(
                    null, s_faults[random.Next(s_faults.Length)], times: random.Next(2) == 0 ? 1 : 3);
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
            Path.Combine(AppContext.BaseDirectory, $"monkey-{s_seedAndSteps[0]}-{startingState}-{hasFaults}.log"),
            _steps);
        Assert.True(_findings.Count == 0, string.Join("\n\n", _findings.Values));
    }

    /// <summary>
    /// Lets time pass as if the machine slept. In games with network faults, the connection drops first, and messages
    /// that the server sends meanwhile are lost.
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
        var shownCountBefore = game.ShownCount;
        var description = step();
        game.Run(0.4f);
        _steps.Add(
            $"{description} -> {string.Join(' ', ListOpenScreens())}{string.Concat(game.Messages.Select(message => $"\n  says: {message}"))}");
        if (game.FindVagueMessage(shownCountBefore) is { } vagueMessage)
            RecordFinding($"{description} is refused with \"{vagueMessage}\"");
        game.Messages.Clear();
        var errors = game.TakeErrors();
        if (_hasFaults)
            errors.RemoveAll(MonkeyGame.IsNetworkError);
        // After a login that failed because of a network fault, ignores all errors that mention the cause of the
        // failure.
        if (_hasFaults
            && Regex.Match(string.Concat(errors), "Error Login +error=(.+?) +method") is { Success: true } loginError)
            errors.RemoveAll(error => error.Contains(loginError.Groups[1].Value));
        errors.ForEach(RecordFinding);
    }

    /// <summary>
    /// Returns to the city with the back key and exit buttons. Takes random steps in between, because neither works in
    /// a battle or the tutorial.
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
        // Copies the client's data first, because the next request updates it.
        var clientData = GlobalManager.main_actor!.GetPropController().m_jsonTree.Clone();
        var serverData = game.FetchPlayerData();
        foreach (var (listPath, valuePath) in s_comparedLists)
        {
            var keys = new[] { clientData,
                serverData }.SelectMany(data => (data.GetSubJsonTree(listPath) ?? JsonTree.Empty).Keys).Distinct();
            foreach (var path in keys.Select(key => $"{listPath}.{key}{valuePath}")
                .Where(path => clientData.GetInt64(path) != serverData.GetInt64(path)))
                RecordFinding(
                    $"{path}: the client has {clientData.GetInt64(path)}, the server {serverData.GetInt64(path)}");
        }
    }

    private static IEnumerable<string> ListOpenScreens() =>
        UIMgr.desktopRoot.GetComponentsInChildren<XUI>(includeInactive: false).Select(screen => screen.uiName);

    /// <summary>
    /// Records a finding, unless it is expected or already known. The test continues, so that one run finds all faults.
    /// </summary>
    private void RecordFinding(string finding)
    {
        if (!Array.Exists(s_expectedFindings, pattern => Regex.IsMatch(finding, pattern)))
            _findings.TryAdd(finding[..Math.Min(160, finding.Length)],
                $"{finding}\n  after step {_steps.Count}: {string.Join("\n    ", _steps.TakeLast(5))}");
    }
}
