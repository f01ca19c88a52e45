using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Events;

/// <summary>Checks that open screens with scores and rankings update when the player's score changes.</summary>
public class OpenRankingTests
{
    private static readonly Dictionary<string, (string Event, Action OpenPage)> s_pages = new()
    {
        ["PersonalActivityUI"] = (ScoreEvents.Personal, UIPersonalActivity.Show),
        ["PersonalActivityRankUI"] = (ScoreEvents.Personal, static () => UIPersonalActivityRank.Show(1, "rank", 1, 4)),
        ["ExpeditionUI"] = (ScoreEvents.Expedition, static () => UIExpedition.Show(true, 0)),
        ["AllianceActivityMainUI"] = (LeagueEntry.Event, UIAllianceActivityMain.ShowUI),
        ["AllianceActivityContributionUI"] = (LeagueEntry.Event, UIAllianceActivityContribute.ShowUI),
        ["GuildRankUI"] = (LeagueEntry.Event, UIGuildRank.Show),
    };

    public static TheoryData<string> Pages => [.. s_pages.Keys];

    [Theory]
    [MemberData(nameof(Pages))]
    public void An_open_page_updates_with_the_players_score(string page)
    {
        using var session = new Session(s_pages[page].Event);
        session.AssertPageUpdatesWithScore(page, s_pages[page].OpenPage);
    }

    private sealed class Session(string runningEvent) : ServerTest(stage: "mid", runningEvent: runningEvent)
    {
        protected override bool HasNpcActivity => false;

        public void AssertPageUpdatesWithScore(string page, Action openPage)
        {
            EnterGame();
            // Opens the main page of the personal event first, because some of the other pages need its data.
            UIPersonalActivity.Show();
            OpenPage();
            var textsBefore = ReadTexts();
            InTransaction(static tx =>
            {
                var player = tx.GetPlayer(1);
                foreach (var (_, goal) in tx.Tables["deeds"]["score"].Members())
                    player.CountDeed(goal.Text("deed"), 100);
                if (LeagueEntry.Of(player) is { } league)
                    LeagueFeature.DataOf(player, league)["task"] = new JsonObject { ["taskId"] = "donate1",
                        ["status"] = 1 };
            });
            // Completes the task without the screen that handles the reply, as if another member had completed it.
            if (s_pages[page].Event == LeagueEntry.Event)
                Assert.Equal("ok", Request("GroupActivityAction.completeTask").error);
            WaitFor(() => !ReadTexts().SequenceEqual(textsBefore));
            WaitFor(() => !GlobalManager.requestMgr.isBusy);
            Host.Run(0.5f);
            var updatedTexts = ReadTexts();
            UIMgr.instance.CloseUI(page);
            OpenPage();
            Assert.Equal(ReadTexts(), updatedTexts);

            void OpenPage()
            {
                openPage();
                WaitFor(() => UIMgr.instance.IsUIActive(page) && !GlobalManager.requestMgr.isBusy);
                Host.Run(0.5f);
            }

            List<string> ReadTexts() =>
                [.. UIMgr.instance.GetUI(page)!.GetComponentsInChildren<Label>(includeInactive: false)
                    .Where(static label => label.Object.GetComponent<XCountdown>() == null)
                    .Select(static label => label.Text)];
        }
    }
}
