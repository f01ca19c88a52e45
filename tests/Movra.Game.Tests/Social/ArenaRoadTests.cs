/*
 * Plays an arena fight through the pages a player would use, from the list of opponents to the
 * page for a victory, and then reads the arena view from the server to confirm the new rank.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Social;

public sealed class ArenaRoadTests() : ItemScreenTest("{}", "late")
{
    [Fact]
    public void A_strong_lord_wins_a_real_fight_and_climbs()
    {
        UIArenaNew.Show(1);
        var arena = Screen("ArenaNewUI");
        WaitFor(() => arena.xWidget<XList>("xlist_opponent")!.Any());
        var before = int.Parse(arena.xLabel("label_my_rank")!.Text);
        Click(arena, "btn_pk");
        Click(Screen(UIDupTeam.Screen), "OK");
        WaitFor(() => IsOpen(UILevelCombatSuccess.Screen), 200);

        JsonTree? view = null;
        Player.GetArenaController()!.GetArenaView(reply => view = reply, 1);
        WaitFor(() => view is not null);
        // A lower number is a better rank, so the upper bound demands a gain of at least one
        // place.
        Assert.InRange(view!.GetInt("my_info.rank"), 1, before - 1);
        Assert.Equal(4, Store.GetInt("arena_attack_num"));
    }
}
