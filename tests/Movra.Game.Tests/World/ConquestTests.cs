/*
 * Plays the conquest game against a server, partly through the screens and partly by calling the
 * map directly. The interface tests enter the city, open a battle, wait until the map is playing
 * and then use Tap and Drag as a player would. TryWin skips input and frames and steps the map
 * itself, which makes it possible to try every level with several random seeds. The remaining
 * tests check what the server accepts and rewards.
 */
using System.Numerics;
using Movra.Engine.Input;
using Movra.Engine.Widgets;
using static Movra.Game.EnumCTO;

namespace Movra.Game.Tests.World;

/// <summary>Tests the conquest game, in which players connect camps on islands by lines, with a real server.</summary>
public sealed class ConquestTests() : ServerTest("""{"highAttack": {"pass": 0}}""", "late")
{
    private static UIMgr Screens => UIMgr.instance;

    /// <summary>
    /// Valid only during a battle: the instance is null once the player is back in the city.
    /// </summary>
    private static CityMapMgr Map => CityMapMgr.Instance!;

    private static CTOController Conquest => GlobalManager.main_actor!.GetCTOController();

    [Fact]
    public void A_player_draws_and_cuts_lines_wins_one_island_and_leaves_the_next()
    {
        EnterCity();
        UILordNew.Show();
        Tap("LordNewUI", "btnBattle");
        WaitForBattle(1);
        var (enemyCamp, middleCamp, playerCamp) = (Map.builds[0], Map.builds[1], Map.builds[2]);
        Host.Run(3);
        Assert.Equal(10, playerCamp.curNum);

        Drag(playerCamp.Position, middleCamp.Position);
        Assert.True(playerCamp.HasConnect(middleCamp));
        var lineCenter = (playerCamp.Position + middleCamp.Position) / 2;
        // A stroke of 8 units across the middle of the line cuts it, which works only because the
        // line does not run along the X axis.
        Drag(lineCenter - new Vector3(4, 0, 0), lineCenter + new Vector3(4, 0, 0));
        Assert.Empty(playerCamp.lines);
        Drag(playerCamp.Position, middleCamp.Position);
        // Blue is the player's colour. The wait lets the conquered camp gather at least 10
        // soldiers before both camps attack the last one.
        WaitFor(() => middleCamp is { CampType: CampType.Blue, curNum: > 9 });
        Drag(middleCamp.Position, enemyCamp.Position);
        Drag(playerCamp.Position, enemyCamp.Position);
        Tap("CtoResultUI", "btnNext");

        WaitForBattle(2);
        // While the application is hidden the battle must stand still: 10 seconds may not change
        // the strengths.
        Host.Application.SetVisible(false);
        var strengths = Map.GetCampLv()[0];
        Host.Run(10);
        Assert.Equal(strengths, Map.GetCampLv()[0]);
        Host.Application.SetVisible(true);
        Tap(UICTO.Screen, "btnLeave");
        Assert.Equal(CityMapMgr.STATE.Pasue, Map.State);
        Tap("LevelExitUI", "btnOK");
        WaitFor(() => Screens.IsUIActive("UIMainUI") && CityMapMgr.Instance is null);
        // Leaving level 2 counts as one failed attempt there, while the win on level 1 stays.
        Assert.Equal((1, 1), (Conquest.PassLevel, Conquest.GetFailTimes(2)));
        Assert.DoesNotContain(Logged, line => line.Kind == Engine.LogSeverity.Error);
    }

    /// <summary>
    /// An unreadable reply and a proper error code must end in the same way for the player.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_win_that_the_server_refuses_shows_one_message_and_returns_to_the_city(bool isUnreadable)
    {
        // Has to be in place before AutoWin, whose win is reported to this action.
        Faults.AddHttpFault("HighAttackAction.stat",
            isUnreadable ? new Server.Fault.Text("<html>") : new Server.Fault.ErrorCode("msg_code_4"));
        EnterCity();
        Conquest.EnterScene();
        WaitForBattle(1);
        Map.AutoWin();
        Tap("MessageBox", "btnList/0");
        WaitFor(() => Screens.IsUIActive("UIMainUI") && CityMapMgr.Instance is null);
        // Progress must not advance on a win that the server has not accepted.
        Assert.Equal(0, Conquest.PassLevel);
    }

    [Fact]
    public void Every_level_can_be_won()
    {
        EnterCity();
        Conquest.EnterScene();
        WaitForBattle(1);
        var levels = ConfigManager.Table("city_level").Count;
        for (var level = 1; level <= levels; level++)
        {
            // Tries the seeds 0 to 11 and stops at the first win, so the simple strategy may lose
            // some attempts.
            Assert.True(Enumerable.Range(0, 12).Any(TryWin), $"level {level}");
            // TryWin gets no level number and plays the one that InitScene sets up, so the pass
            // must be registered before the next round.
            WaitFor(() => Conquest.IsPass(level));
        }
        // After the last level there is none left to enter, and the result screen offers no next
        // button.
        Assert.False(Conquest.CheckLevel());
        Assert.False(Screens.GetUI("CtoResultUI")!.Need("btnNext").ActiveSelf);
    }

    [Fact]
    public void The_server_rewards_each_level_and_chest_once_and_in_order()
    {
        // The order matters, since each step builds on what the server stored before. Level 2 is
        // refused until level 1 is won, a lost attempt (status 0) is accepted without reward, and
        // a repeated win gives nothing. Chest 1 opens only after level 3, and only once.
        EnterGame();
        (string Action, int Id, int Status, bool IsAllowed, bool IsRewarded)[] steps =
        [
            ("stat", 2, 1, false, false), ("stat", 1, 0, true, false), ("stat", 1, 1, true, true),
            ("stat", 1, 1, true, false), ("reward", 1, 0, false, false), ("stat", 2, 1, true, true),
            ("stat", 3, 1, true, true), ("reward", 1, 0, true, true),
            ("reward", 1, 0, false, false), ("reward", 9, 0, false, false),
        ];
        foreach (var step in steps)
        {
            var reply = Request("HighAttackAction." + step.Action, "id", step.Id, "status", step.Status);
            // The result is read only for an accepted request, thanks to the short-circuiting
            // operator.
            var isRewarded = reply.error == "ok" && reply.res.GetSubJsonTreeList("syncItem").Count > 0;
            // Puts the real outcome into a copy of the step, so that a failure shows the action
            // and id as well.
            Assert.Equal(step, step with { IsAllowed = reply.error == "ok", IsRewarded = isRewarded });
        }
    }

    [Fact]
    public void A_chest_has_a_red_point_until_it_is_claimed()
    {
        // Chest 1 needs the first three levels, which are reported in order.
        EnterGame();
        foreach (var level in (int[])[1, 2, 3])
            Conquest.ReqLevelPass(level, true);
        WaitFor(() => IsMarked());
        Conquest.ReqGetReward("1");
        WaitFor(() => !IsMarked());

        static bool IsMarked() =>
            GlobalManager.main_actor!.GetGuideController().IsNeedHandle(CTOController.ChestRedPointKey);
    }

    /// <summary>
    /// Plays the current level with a simple strategy: each camp fights back, and a camp with ten soldiers attacks the
    /// weakest foreign camp to which the way is free. Returns whether the player has won.
    /// </summary>
    private bool TryWin(int seed)
    {
        // InitScene comes first, so that the seeded random numbers and the playing state apply to
        // the fresh map. The fixed seed makes an attempt repeatable.
        Game.currentCTOState!.InitScene();
        (Map.Random, Map.State) = (new Random(seed), CityMapMgr.STATE.Playing);
        // Gives up after 300 simulated seconds. The camps decide once per second, and the inner
        // loop then advances the map by 20 * 0.05 = 1 second.
        for (var second = 0; second < 300 && Map.State == CityMapMgr.STATE.Playing; second++)
        {
            foreach (var camp in Map.builds.Where(camp => camp.CampType == CampType.Blue))
            {
                // Lines between two own camps are stopped, which frees the camp for an attack. The
                // copy is needed because stopping may change the list during the loop.
                foreach (var line in camp.lines.Where(line => line.OtherBuild(camp).CampType == CampType.Blue).ToList())
                    Map.StopSending(line, camp);
                // Goes from the weakest target up. A new attack needs 10 soldiers and no line yet,
                // so if one target cannot be reached the next is tried, and after a success no
                // further one starts. A target already connected to the camp is answered whatever
                // the number of soldiers.
                foreach (var target in Map.builds.Where(other => other.CampType != CampType.Blue)
                    .OrderBy(other => other.curNum))
                    if (camp.curNum >= 10 && camp.lines.Count == 0 || target.HasConnect(camp))
                        Map.AddLine(camp, target);
            }
            for (var step = 0; step < 20 && Map.State == CityMapMgr.STATE.Playing; step++)
                Map.Step(0.05f);
        }
        // Running out of time or losing also ends the loop, so the win is judged by the owners of
        // all camps.
        return Map.builds.TrueForAll(camp => camp.CampType == CampType.Blue);
    }

    private void EnterCity()
    {
        EnterGame();
        Game.GotoState("City");
        // The main screen can be active below a loading screen, so both loading screens must be
        // gone too.
        WaitFor(() => Screens.IsUIActive("UIMainUI") && !Screens.IsUIActive("CloudLoadingUI")
            && !Screens.IsUIActive("SceneLoadingUI"));
    }

    /// <summary>
    /// Compares the level as well, so that a map still playing the previous level is not taken for
    /// the new one.
    /// </summary>
    private void WaitForBattle(int level) =>
        WaitFor(() => CityMapMgr.Instance is { State: CityMapMgr.STATE.Playing } && Map.Level == level);

    private void Tap(string screen, string widget)
    {
        // Waits for the network screen to close, so that it does not cover the widget when the
        // click comes.
        WaitFor(() => Screens.IsUIActive(screen) && !Screens.IsUIActive("NetworkLoadingUI"));
        Host.Run(0.6f);
        PointerEvents.Current.ClickOn(Screens.GetUI(screen)!.Need(widget));
    }

    /// <summary>
    /// Lets frames run between moving, pressing and releasing, so that the game sees them as
    /// separate steps of one drag.
    /// </summary>
    private void Drag(Vector3 from, Vector3 to)
    {
        MoveTo(from);
        InputState.Current.Press(PointerButton.Primary);
        Host.Run(0.1f);
        MoveTo(to);
        InputState.Current.Release(PointerButton.Primary);
        Host.Run(0.2f);

        void MoveTo(Vector3 point)
        {
            // The viewport position is a fraction of the camera's picture, so it is multiplied by
            // the size in pixels.
            var viewportPoint = Map.camera.WorldToViewport(point);
            InputState.Current.MovePointer(
                new Vector2(viewportPoint.X * Map.camera.PixelWidth, viewportPoint.Y * Map.camera.PixelHeight));
            Host.Run(0.1f);
        }
    }
}
