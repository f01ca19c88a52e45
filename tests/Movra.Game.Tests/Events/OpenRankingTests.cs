using System.Text.Json.Nodes;
using Movra.Engine.Widgets;
using Movra.Server;

namespace Movra.Game.Tests.Events;

/// <summary>Checks that open screens with scores and rankings update when the player's score changes.</summary>
public class OpenRankingTests
{
    private static readonly Dictionary<string, (string Event, Action Open)> s_pages = new()
    {
        ["PersonalActivityUI"] = (ScoreEvents.Personal, UIPersonalActivity.Show),
        ["PersonalActivityRankUI"] = (ScoreEvents.Personal, static () => UIPersonalActivityRank.Show(1, "rank", 1, 4)),
        ["ExpeditionUI"] = (ScoreEvents.Expedition, static () => UIExpedition.Show(true, 0)),
        ["AllianceActivityMainUI"] = (League.Name, UIAllianceActivityMain.ShowUI),
        ["AllianceActivityContributionUI"] = (League.Name, UIAllianceActivityContribute.ShowUI),
        ["GuildRankUI"] = (League.Name, UIGuildRank.Show),
    };

    public static TheoryData<string> Pages => [.. s_pages.Keys];

    [Theory]
    [MemberData(nameof(Pages))]
    public void An_open_page_updates_with_the_players_score(string page)
    {
        using var session = new Session(s_pages[page].Event);
        session.AssertPageFollowsScore(page, s_pages[page].Open);
    }

    private sealed class Session(string runningEvent) : ServerTest(stage: "mid", runningEvent: runningEvent)
    {
        protected override bool HasNpcActivity => false;

        public void AssertPageFollowsScore(string page, Action open)
        {
            EnterGame();
            // Loads the data of the personal event, which some of the pages need.
            UIPersonalActivity.Show();
            Open();
            var before = ReadTexts();
            InTransaction(static tx =>
            {
                var me = tx.PlayerOf(1);
                foreach (var (_, goal) in tx.Tables["deeds"]["score"].Members())
                    me.CountDeed(goal.Text("deed"), 100);
                if (League.Of(me) is { } league)
                    LeagueFeature.DataOf(me, league)["task"] = new JsonObject { ["taskId"] = "donate1",
                        ["status"] = 1 };
            });
            // Sends the request without the screen that handles its reply, as if another member had completed the task.
            if (s_pages[page].Event == League.Name)
                Assert.Equal("ok", Request("GroupActivityAction.completeTask").error);
            WaitFor(() => !ReadTexts().SequenceEqual(before));
            WaitFor(() => !GlobalManager.requestMgr.isBusy);
            Host.Run(0.5f);
            var updatedTexts = ReadTexts();
            UIMgr.instance.CloseUI(page);
            Open();
            Assert.Equal(ReadTexts(), updatedTexts);

            void Open()
            {
                open();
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
