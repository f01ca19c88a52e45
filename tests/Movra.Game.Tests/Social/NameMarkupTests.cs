using Movra.Engine.Widgets;
using Movra.Shot;

namespace Movra.Game.Tests.Social;

/// <summary>
/// Tests that markup in the names of other players, and in the names, tags and notices of alliances, is shown as plain
/// text, even if the server passes it on unchecked.
/// </summary>
public sealed class NameMarkupTests : IDisposable
{
    private const string MarkupText = "[FF0000]{9}";

    /// <summary>The screens whose samples show names of other players or alliances.</summary>
    private static readonly string[] s_screens =
    [
        "ArenaNewUI", "ArenaUI", "GuildContributionRankUI", "GuildRankUI", "LoverChildProposeListUI",
        "MiniWorldUI", "PrisonUI", "PuzzleRankingUI", "RankAncientHonorUI", "RankMainUI", "RankUI", "SearchResPanelUI",
        "StrongestUnionEditorNoticeUI", "StrongestUnionListUI", "StrongestUnionMemberUI", "StrongestUnionTechRankUI",
        "TerritoryBuildingUI", "WorldMapUI",
    ];

    private readonly List<string> _faults = [];

    public NameMarkupTests() => Log.Written += OnLog;

    public void Dispose() => Log.Written -= OnLog;

    [Theory]
    [InlineData(MarkupText + "[url=x]\t\u202E", 99)]
    [InlineData("", 0)]
    public void Names_are_shown_as_plain_text(string name, int extraLength)
    {
        name += new string('W', extraLength);
        using var game = new SampleGame();
        game.Server.Transactions.Run(tx =>
        {
            tx.Sql.Run("UPDATE lords SET name = @0", name);
            tx.Sql.Run(
                """
                UPDATE alliances
                SET name = @0, tag = @0, data = json_set(data, '$.settings.inner_message', @0, '$.settings.outer_message', @0)
                """,
                name);
        });
        foreach (var screen in s_screens)
        {
            game.Show(screen);
            var labels = UIMgr.desktopRoot.GetComponentsInChildren<Label>(includeInactive: false);
            _faults.AddRange(labels.Where(static label => label.HasMarkup && label.Text.Contains(MarkupText))
                .Select(label => label.Object.Path));
        }
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
    }

    private void OnLog(LogSeverity severity, string text)
    {
        if (severity >= LogSeverity.Error && text.Contains("\n   at "))
            _faults.Add(text);
    }
}
