using System.Globalization;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Social;

public sealed class ArenaFlowTests() : PlayerTest("{}", "late", "ANCIENT_ARENA")
{
    [Theory]
    [InlineData(1, "arena")]
    [InlineData(2, "ancient_arena")]
    public void A_strong_lord_wins_a_fight_rises_and_watches_the_replay(int type, string arenaKey)
    {
        MoveToLastRank(arenaKey);
        UIArenaNew.Show(type);
        var arena = Screen("ArenaNewUI");
        WaitFor(() => arena.xWidget<XList>("xlist_opponent").Any());
        var rankBefore =
            int.Parse(arena.xLabel("label_my_rank").Text, NumberStyles.Number, CultureInfo.InvariantCulture);
        Click(arena, "btn_pk");
        Click(Screen(UIDupTeam.Screen), "OK");
        WaitFor(() => IsOpen(UILevelCombatSuccess.Screen), 200);

        JsonTree? arenaDetails = null;
        Player.GetArenaController().GetArenaView(reply => arenaDetails = reply, type);
        WaitFor(() => arenaDetails is not null);
        Assert.InRange(arenaDetails!.GetInt("my_info.rank"), 1, rankBefore - 1);
        Assert.Equal(4, Store.GetInt(arenaKey + "_attack_num"));

        ((ResultScreen)Screen(UILevelCombatSuccess.Screen)).RetureCity();
        WaitFor(() => IsOpen("ArenaHighestRankUI") && !IsOpen("CloudLoadingUI"));
        Click(Screen("ArenaHighestRankUI"), "Close");
        Click(Screen("ArenaNewUI"), "btn_report");
        var replay = Screen("ArenaReportUI").xWidget<XList>("fights").Single().Object.Need("playback");
        // Gives the replay another version. Replays from another version of the battle code can't be played, so only
        // their statistics are shown.
        ReplaceVersion(BattleCodeVersionNo.core_version_string, "0.0.1");
        Click(replay);
        WaitFor(() => IsOpen("CombatStatUI"));
        Assert.False(Screen("CombatStatUI").Object.Need("Playback").ActiveSelf);
        Click(Screen("CombatStatUI"), "Close");
        ReplaceVersion("0.0.1", BattleCodeVersionNo.core_version_string);
        Click(replay);
        WaitFor(() => IsOpen(UILevelCombatSuccess.Screen), 200);

        void ReplaceVersion(string oldVersion, string newVersion) => InTransaction(tx => Assert.Equal(1, tx.Sql.Run(
            $"UPDATE {arenaKey}_log SET replay = REPLACE(replay, @0, @1)", $"\"ver\":\"{oldVersion}\"",
            $"\"ver\":\"{newVersion}\"")));
    }

    [Fact]
    public void A_defeat_in_one_arena_does_not_announce_a_new_best_rank_in_the_other()
    {
        InTransaction(static tx =>
        {
            var arena = new Arena(tx.GetPlayer(1), IsAncient: true);
            arena.Enter();
            arena.State["best"] = 1000;
            foreach (var hero in tx.GetPlayer(1).Heroes)
                hero.Record["lv"] = 1;
        });
        UIArenaNew.Show(2);
        Click(Screen("ArenaNewUI"), "btn_pk");
        Click(Screen(UIDupTeam.Screen), "OK");
        WaitFor(() => IsOpen(UILevelCombatFail.Screen), 200);
        Click(Screen(UILevelCombatFail.Screen).xWidget<XList>("GrowList")[0].Object);
        Screen("AllHeroListUI");
        UIArenaNew.Show(1);
        Screen("ArenaNewUI");
        Assert.False(IsOpen("ArenaHighestRankUI"));
    }

    [Fact]
    public void The_selected_opponent_stays_selected_when_two_opponents_swap_ranks()
    {
        JsonTree? arenaDetails = null;
        Player.GetArenaController().GetArenaView(reply => arenaDetails = reply, 1);
        WaitFor(() => arenaDetails is not null);
        var ranks = arenaDetails!.GetSubJsonTreeList("pk_list").ConvertAll(static lord => lord.GetInt("rank"));
        UIArenaNew.Show(1);
        var list = Screen("ArenaNewUI").xWidget<XList>("xlist_opponent");
        Click(list[1].Object.Need("face"));
        var selectedName = ReadName(list[1]);

        InTransaction(tx => tx.Sql.Run(
            "UPDATE arena SET place = @0 + @1 - place WHERE place IN (@0, @1)", ranks[1], ranks[2]));
        UIArenaNew.Show(1);
        WaitFor(() => ReadName(list[2]) == selectedName);
        Assert.Equal(selectedName, ReadName(list.Single(static row => row.Object.Need("selectedbg").ActiveSelf)));

        static string ReadName(Widget row) => row.Object.Need("who").Need<Label>().Text;
    }

    [Fact]
    public void The_player_chooses_again_if_another_lord_has_taken_his_opponents_rank()
    {
        MoveToLastRank("arena");
        UIArenaNew.Show(1);
        var arena = Screen("ArenaNewUI");
        WaitFor(() => arena.xWidget<XList>("xlist_opponent").Any());
        ReplaceRivals();
        Click(arena, "btn_pk");
        WaitForMessage("arena_changed");
        Assert.False(IsOpen(UIDupTeam.Screen));

        Click(arena, "btn_pk");
        var team = Screen(UIDupTeam.Screen);
        ReplaceRivals();
        Click(team, "OK");
        WaitForMessage("arena_changed");
        InTransaction(static tx => Assert.Equal(5, new Arena(tx.GetPlayer(1)).AttacksLeft));
        WaitFor(() => !IsOpen(UIDupTeam.Screen));

        Click(arena, "btn_pk");
        Screen(UIDupTeam.Screen);

        // Moves all lords above the player up by a rank, and the first one to the rank just above the player.
        void ReplaceRivals() => InTransaction(static tx => tx.Sql.Run(
            "UPDATE arena SET place = CASE place WHEN 1 THEN @0 - 1 ELSE place - 1 END WHERE place < @0",
            new Arena(tx.GetPlayer(1)).Rank));
    }

    [Fact]
    public void A_fight_started_from_the_older_screen_uses_a_team_placed_by_the_server()
    {
        MoveToLastRank("arena");
        UIArena.Show();
        Click(Screen("ArenaUI"), "combat");
        Click(Screen("AdjustTeamUI"), "OK");
        WaitFor(() => IsOpen(UILevelCombatSuccess.Screen), 200);
    }

    [Fact]
    public void Opening_the_map_does_not_reopen_the_arena()
    {
        UIMain.Show(false);
        Visit(() => UIWorldMap.Show(null), UIWorldMap.Screen);
        Visit(() => UIArenaNew.Show(1), "ArenaNewUI");
        UIWorldMap.Show(null);
        Screen(UIWorldMap.Screen);
        Host.Run(1);
        Assert.False(IsOpen("ArenaNewUI"));

        // Opens a screen and returns to the city, which hides the screen without closing it.
        void Visit(Action open, string screen)
        {
            open();
            Screen(screen);
            UIMain.ReturnToCity();
            WaitFor(() => !IsOpen(screen) && !IsOpen("CloudLoadingUI"));
        }
    }

    /// <summary>
    /// Moves the player to the last rank and makes that his best rank so far, so that he meets weak opponents.
    /// </summary>
    private void MoveToLastRank(string table) => InTransaction(tx =>
    {
        var arena = new Arena(tx.GetPlayer(1), table != "arena");
        arena.Enter();
        Assert.InRange(arena.Rank, 2, 30);
        var lastRank = tx.Sql.Value<long>($"SELECT MAX(place) FROM {table}");
        tx.Sql.Run($"UPDATE {table} SET place = @0 + @1 - place WHERE place IN (@0, @1)", arena.Rank, lastRank);
        arena.State["best"] = lastRank;
    });
}
