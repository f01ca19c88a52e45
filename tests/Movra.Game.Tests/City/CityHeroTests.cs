using System.Numerics;
using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.City;

/// <summary>
/// Tests the hero in the city's scene, who fells trees, builds fences and towers, and fights raiders.
/// </summary>
public sealed class CityHeroTests : ServerTest
{
    private const float FrameSeconds = 1 / 30f;

    private static SceneObject Hero => InputMgr.instance.mainHero!;

    private static ResController HeroResources => GlobalManager.main_actor!.Need<ResController>();

    private CtoCityState CityState => (CtoCityState)Game.currentState!;

    [Fact]
    public void The_hero_fells_a_tree_delivers_its_wood_and_goes_on_to_the_next_by_himself()
    {
        EnterGame();
        EnterCity();
        RunUntil(() => CountUnits("tree") > 0);
        var treeCount = CountUnits("tree");
        RunUntil(() => Hero.GetPosition().Z < -15);
        Assert.InRange(Hero.GetPosition().X, -1.2f, 1.2f);
        RunUntil(() => InputMgr.instance.mainHeroState == InputMgr.enMainHeroState.MoveToPos);
        Assert.Equal((treeCount - 1, true), (CountUnits("tree"), HeroResources.GetWood() >= 8));
        Assert.NotNull(Hero.Need<ResPileController>().flyPos);
        RunUntil(() => HeroResources.GetWood() == 0);
        Assert.InRange(
            Vector3.Distance(Hero.GetPosition(), Game.FindObject("wood_collect_building")!.GetPosition()), 0, 0.5f);
        RunUntil(() => CountUnits("tree") == treeCount - 2);
    }

    [Fact]
    public void The_hero_returns_to_the_trees_even_from_the_farthest_shore()
    {
        EnterGame();
        JoinIslands();
        EnterCity();
        InputMgr.instance.SwitchMainHeroState();
        Host.Run(1, FrameSeconds);
        // On the invisible wall at the edge of the land.
        Hero.SetPosition(new Vector3(43.55f, 0, -1.31f));
        InputMgr.instance.SwitchMainHeroState();
        RunUntil(() => HeroResources.GetWood() > 0);
    }

    [Fact]
    public void A_steered_hero_walks_around_a_building_but_can_leave_one_that_was_built_around_him()
    {
        EnterGame().GetPropController().SetSubJsonTree("maincity.building_list.66",
            JsonTree.Create("build_id", "B5", "build_lv", 1));
        JoinIslands();
        EnterCity();
        InputMgr.instance.SwitchMainHeroState();
        var minePosition = Game.FindObject("City/building/66")!.GetPosition();
        SteerFrom(minePosition - new Vector3(3, 0, 0), Key.Right, () =>
        {
            Assert.True(GetDistance() > 1);
            return Hero.GetPosition().X > minePosition.X + 2;
        });
        SteerFrom(minePosition, Key.Right, () => GetDistance() > 2);

        float GetDistance() => Vector3.Distance(Hero.GetPosition(), minePosition);
    }

    [Fact]
    public void A_steered_hero_builds_a_tower_and_a_fence_that_beat_a_wave_and_the_fence_survives_a_reload()
    {
        EnterGame();
        EnterCity();
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("UIMainUI")!.Need("AutoCutTree"));
        HeroResources.AddWood(10);
        SteerToTower();
        ZhuChengCityController.MoveToBuildIdu("1", null);
        Assert.False(UIMgr.instance.IsUIActive(UISelectTower.Screen));
        SteerToTower();
        Host.Run(0.5f, FrameSeconds);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI(UISelectTower.Screen)!.Need("ArrowTower"));
        RunUntil(() => CountUnits("tower") == 1);
        Assert.Equal(4, HeroResources.GetWood());

        var fencePosition = Game.FindObject("Outwork/Fences/4")!.GetPosition();
        SteerFrom(fencePosition + new Vector3(0, 0, 1.5f), Key.Down, () => HeroResources.GetWood() < 4);
        RunUntil(() => CountUnits("fence") == 1);
        // Steers the hero towards the sea and the barn, which must stop him.
        SteerFrom(fencePosition, Key.Right, () => Hero.GetPosition().X > 11);
        HoldKey(Key.Right);
        Assert.InRange(Hero.GetPosition().X, 11, 14);
        var barnPosition = Game.FindObject("wood_collect_pos")!.GetPosition();
        Hero.SetPosition(barnPosition + new Vector3(-3, 0, 0.6f));
        HoldKey(Key.Right);
        Assert.InRange(Hero.GetPosition().X, barnPosition.X - 1.5f, barnPosition.X + 1);

        InputMgr.instance.SwitchMainHeroState();
        var gate = Game.FindObject("Outwork/RaidersGate")!.Need<SummonMonsterBuilding>();
        gate.OnClick();
        RunUntil(() => CityState.monsterCount > 0);
        RunUntil(() => gate.state == SummonMonsterBuilding.enSummonState.Idle);
        Assert.Equal(0, CityState.monsterCount);

        var fenceCount = CountUnits("fence");
        var oldHero = Hero;
        Game.GotoState("City", true, new JsonTree());
        WaitFor(() => CityState.isStartOK && InputMgr.instance.mainHero is { } hero && hero != oldHero);
        Host.Run(1, FrameSeconds);
        Assert.Equal((fenceCount, 0), (CountUnits("fence"), CountUnits("tower")));
        Assert.DoesNotContain(Logged, line => line.Kind is LogSeverity.Error or LogSeverity.Exception);

        void SteerToTower() =>
            SteerFrom(Game.FindObject("Outwork/TowerEast")!.GetPosition() + new Vector3(0, 0, 2.5f), Key.Down,
                () => UIMgr.instance.IsUIActive(UISelectTower.Screen));
    }

    [Fact]
    public void Eight_waves_end_wherever_the_hero_is_and_must_break_through_the_fences()
    {
        EnterGame();
        EnterCity();
        var (startPosition, fieldPosition) = (Hero.GetPosition(), Game.FindObject("Outwork")!.GetPosition());
        var gate = Game.FindObject("Outwork/RaidersGate")!.Need<SummonMonsterBuilding>();
        for (var wave = 0; wave < 8; wave++)
        {
            var isSteered = wave % 4 != 3;
            InputMgr.instance.SetMainHeroState(
                isSteered ? InputMgr.enMainHeroState.ManualMove : InputMgr.enMainHeroState.AutoCutTree);
            if (wave is 4 or 5)
                BuildFences();
            // Places the hero behind the fences, beside the raiders' gate or where he started. In wave 5, he stands
            // next to a fence and repairs it.
            Hero.SetPosition((wave % 4) switch
            {
                _ when wave == 5 => Game.FindObject("Outwork/Fences/4")!.GetPosition() + new Vector3(0, 0, 1),
                1 => gate.Object.GetPosition() + new Vector3(1, 0, 3),
                2 => startPosition,
                _ => fieldPosition + new Vector3(0, 0, 3),
            });
            var (fenceCount, hasRaiderPassed) = (CountUnits("fence"), false);
            gate.OnClick();
            for (var seconds = 0f; gate.state != SummonMonsterBuilding.enSummonState.Idle; seconds += FrameSeconds)
            {
                Assert.True(seconds < 200,
                    $"wave {wave} hasn't ended: {CityState.monsterCount} left, the hero is at {Hero.GetPosition()}");
                Host.RunFrame(FrameSeconds);
                if (wave != 4 || hasRaiderPassed
                    || !GetLivingRaiders().Any(raider => raider.GetPosition().Z > fieldPosition.Z - 2))
                    continue;
                hasRaiderPassed = true;
                Assert.InRange(CountUnits("fence"), 1, fenceCount - 1);
            }
            Assert.Equal((0, wave == 4), (CityState.monsterCount, hasRaiderPassed));
        }
    }

    [Theory]
    [InlineData(FencePosGenerate.enType.RightAngle, 6, 7)]
    [InlineData(FencePosGenerate.enType.RightAngle, 1, 1)]
    [InlineData(FencePosGenerate.enType.Circle, 4, 4)]
    public void Fence_points_stand_side_by_side(FencePosGenerate.enType type, int requestedCount, int expectedCount)
    {
        var points = new FencePosGenerate { type = type, radius = 5, woodDiameter = 1,
            woodNum = requestedCount }.Layout().ToList();
        Assert.Equal(expectedCount, points.Count);
        Assert.All(points.Skip(1),
            point => Assert.Contains(points,
                other => Math.Abs((other.Position - point.Position).Length() - 1) < 0.001f));
    }

    private void JoinIslands()
    {
        GlobalManager.main_actor!.GetPropController().SetInt("highAttack.pass", 24);
        Game.eventService.FireEvent("UpdateCTOMapData", JsonTree.Create("isPassLevel", false));
    }

    private void EnterCity()
    {
        Game.GotoState("City");
        WaitFor(() => Game.currentState is CtoCityState { isStartOK: true } && !GlobalManager.requestMgr.isBusy);
        Host.Run(1, FrameSeconds);
    }

    private int CountUnits(string kind) => GetLivingUnits(kind).Count();

    private IEnumerable<SceneObject> GetLivingUnits(string kind) => CityState.AllUnits()
        .Where(unit => unit != null && !unit.IsDead() && unit.GetPropController().GetString("monster_type") == kind);

    private IEnumerable<SceneObject> GetLivingRaiders() => CityState.bPlayerFormation!.Where(
        static unit => !unit.IsDead() && unit.GetPropController().GetString("monster_type") == "common");

    private void BuildFences()
    {
        HeroResources.AddWood(30);
        for (var i = 1; i <= 7; i++)
        {
            Hero.SetPosition(Game.FindObject($"Outwork/Fences/{i}")!.GetPosition());
            RunUntil(() => GetLivingUnits("fence").Any(fence => fence.Name == $"{i}"));
        }
    }

    private void SteerFrom(Vector3 startPosition, Key key, Func<bool> isDone)
    {
        Hero.SetPosition(startPosition);
        InputState.Current.Press(key);
        RunUntil(isDone);
        InputState.Current.Release(key);
    }

    private void HoldKey(Key key)
    {
        InputState.Current.Press(key);
        Host.Run(3, FrameSeconds);
        InputState.Current.Release(key);
    }

    private void RunUntil(Func<bool> condition,
        [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(condition))] string description = "")
    {
        for (var seconds = 0f; !condition(); seconds += FrameSeconds)
        {
            Assert.True(seconds < 90,
                $"not {description}; the hero is at {Hero.GetPosition()} with {HeroResources.GetWood()}");
            Host.RunFrame(FrameSeconds);
        }
    }
}
