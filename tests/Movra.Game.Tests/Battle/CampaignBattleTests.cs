/*
 * Plays campaign levels through the game's own entry point, with a logged-in player and the city
 * around them. StartLevel enters the game and the city, starts the battle and returns while it is
 * still loading; the tests then wait for the states that follow. They check the way into a battle
 * and the way back, including the camera.
 */
namespace Movra.Game.Tests.Battle;

public sealed class CampaignBattleTests() : ServerTest(stage: "mid")
{
    /// <summary>
    /// Set by the callback of the battle when it reports its result. xUnit creates a new instance
    /// for each test, so it starts as null.
    /// </summary>
    private JsonTree? _report;

    [Fact]
    public void A_level_shows_its_boss_ends_with_a_report_and_leads_back_to_the_city()
    {
        StartLevel("battle_forest");
        WaitFor(() => GlobalManager.cameraController.current_state is CameraBossShowState);
        WaitFor(() => Game.isBattleStart);
        // Holds only because StartLevel has cleared the last level won.
        Assert.False(Game.currentBattleState!.IsTeamAutoUseActiveSkill());
        // Turned on only now, because the boss scene and the start had to be seen with graphics
        // first.
        BattleMgr.instance.SetIsNoGraphics(true);
        WaitFor(() => _report is not null);
        Assert.Equal("BR1_4", _report!.GetString("level_info.level_id"));
        Assert.Equal("portrait_warlord", _report.GetString("replay.combatStat.2.head"));

        // The list is made before leaving, as the fighters can't be found by their tag once they
        // are destroyed.
        var fighters = Host.Scenes.FindAllWithTag("XObject").ToList();
        Game.currentState!.ReturnToLastUI();
        WaitFor(() => Game.currentState is { name: "City", isStartOK: true });
        Assert.All(fighters, static unit => Assert.True(unit.IsDestroyed));
        Assert.Single(Host.Scenes.FindAllWithTag("XObject"), static unit => unit.Name == "hero");
        Assert.NotNull(GlobalManager.mainCamera!.Object.GetComponent<CityCamera>());
    }

    [Fact]
    public void Closing_the_level_map_restores_the_citys_camera()
    {
        EnterGame();
        Run<object>(CityMgr.instance.EnterCityAsync(new JsonTree()));
        // Gives the camera a second to settle, so that the direction to compare with isn't taken
        // during a movement.
        Host.Run(1);
        var originalDirection = GlobalManager.mainCamera!.Transform.Forward;
        UILevel.Show();
        WaitFor(() => GlobalManager.cameraController.current_state is CameraGuaJiState);
        Host.Run(1);
        UIMgr.instance.CloseUI(UILevel.Screen);
        Host.Run(1);
        Assert.True(
            System.Numerics.Vector3.Distance(originalDirection, GlobalManager.mainCamera.Transform.Forward) < 0.01f);
    }

    [Fact]
    public void Level_that_cannot_start_leads_back_to_the_city()
    {
        // With this map the battle still enters its state, as StartLevel checks, and only then
        // falls back to the city. The report callback must not be called.
        StartLevel("title");
        WaitFor(() => Game.currentState is { name: "City", isStartOK: true });
        Assert.Null(_report);
    }

    private void StartLevel(string map)
    {
        var heroes = EnterGame().GetHeroController();
        Run<object>(CityMgr.instance.EnterCityAsync(new JsonTree()));
        // Clears the last level won, because heroes use their active skills automatically once a level has been won.
        GlobalManager.main_actor!.GetPropController().SetString("dungeonView.dungeon", "");
        var team = new JsonTree();
        foreach (var hero in heroes.Take(5))
            team[hero.GetString("id")] = JsonTree.Create(
                "heroidu", hero.GetString("id"), "hero_pos", -1, "lv", hero.GetInt("lv"),
                "skills", hero.GetSubJsonTree("skills"));
        BattleMgr.instance.MainlineBattle(
            JsonTree.Empty, team, BattleContext.CampaignPk, "BR1_4",
            JsonTree.Create("map", map, "spawn_id", "forest_4"), null,
            new XEventHandler(e => _report = e.ps));
        // Checked without running a frame, so the state must change during the call itself.
        Assert.Equal("mainline", Game.currentState!.name);
    }
}
