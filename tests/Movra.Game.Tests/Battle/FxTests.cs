using Movra.Engine.Assets;

namespace Movra.Game.Tests.Battle;

public class FxTests : UnitFieldTest
{
    private readonly List<(string Event, float Time)> _events = [];
    private readonly SceneObject _shooter;
    private readonly List<SceneObject> _enemies;

    public FxTests()
    {
        _shooter = CreateUnit(true, 0);
        CreateUnit(true, 2);
        _enemies = [CreateUnit(false, 10), CreateUnit(false, 12), CreateUnit(false, 14)];
    }

    /// <summary>
    /// The expected events are the rows of the units that are hit, and "over" when the effect ends. The shooter stands
    /// in row 0 and an ally in row 2; the enemies stand in rows 10, 12 and 14.
    /// </summary>
    [Theory]
    [InlineData("arrow", "target_object", "10 over", 0.92f)]
    [InlineData("arrow_lob", "target_object", "14 over", 2.2f)]
    [InlineData("hook", "target_object", "10 over", 1.05f)]
    [InlineData("wisp_shot", "target_object", "10 over", 1.85f)]
    [InlineData("bolt", "targets", "10 12 14 over", 2)]
    [InlineData("wave", "tgt_pos", "0 2 10 12 14 over", 1.87f)]
    [InlineData("beam", "target_object", "14 over", 0.3f)]
    [InlineData("lightning", "targets", "10 12 over 14", 0.7f)]
    [InlineData("meteor", "src_pos", "14", 0.4f)]
    public void Effects_report_the_same_hits_with_and_without_graphics(string fx, string targetKey, string events,
        float seconds)
    {
        var visibleEvents = Shoot(false);
        var hiddenEvents = Shoot(true);

        Assert.Equal(events, string.Join(' ', visibleEvents.Select(hit => hit.Event)));
        Assert.Equal(seconds, visibleEvents[^1].Time, 0.12);
        Assert.Equal(visibleEvents, hiddenEvents);
        Assert.Empty(FxBuilder.instance.fxs);
        Assert.Empty(LoggedErrors);

        List<(string Event, float Time)> Shoot(bool isHidden)
        {
            BattleMgr.instance.SetIsNoGraphics(isHidden);
            BattleTimeMgr.instance.Init();
            _events.Clear();
            CreateEffect(fx, targetKey,
                targetKey switch { "targets" => _enemies, "target_object" => _enemies[2], _ =>
                    _enemies[2].GetPosition() });
            Run(5);
            return [.. _events];
        }
    }

    [Fact]
    public void A_projectile_stops_during_a_pause_and_skips_dead_units()
    {
        _enemies[1].GetBehaviorController().OnDeath(null);
        var fx = CreateEffect("arrow", "targets", _enemies)!.Need<FxEffect>();
        fx.Pause();
        Run(1);
        fx.Resume();
        Run(3);
        Assert.Equal(["10", "14", "over"], _events.Select(hit => hit.Event));
        Assert.Equal(1.92f, _events[0].Time, 0.12);
    }

    [Fact]
    public void A_projectile_without_a_target_ends_at_once()
    {
        CreateEffect("arrow", "speed", 8);
        Assert.Equal("over", Assert.Single(_events).Event);
        Assert.Contains("tgt_pos", Assert.Single(LoggedErrors));
        Assert.Empty(FxBuilder.instance.fxs);
    }

    [Fact]
    public void A_unit_never_removes_a_reused_effect_that_now_belongs_to_another_unit()
    {
        var (firstAvatar, secondAvatar) = (_shooter.GetAvatarController(), _enemies[0].GetAvatarController());
        var ended = firstAvatar.AddFX(null, "poisoned", null, 0.1f);
        Run(0.5f);
        var remaining = secondAvatar.AddFX(null, "poisoned");
        firstAvatar.RemoveFX(ended);
        firstAvatar.RemoveAllFX();
        Assert.Equal(remaining, Assert.Single(FxBuilder.instance.fxs).uid);
    }

    [Fact]
    public void Every_row_of_the_effect_table_can_be_shown_and_heard()
    {
        var preloads = new Dictionary<string, WaitForLoadLevel.enProloadTypes>();
        foreach (var id in ConfigManager.Table("fx").Keys)
        {
            FxEffect.GetPreLoadResource(id, preloads);
            var position = _enemies[0].GetPosition();
            Assert.NotNull(ObjectBuilder.CreateFxEffect(JsonTree.Create(
                "fx_id", id, "src_object", _shooter, "src_pos", position, "target_object", _enemies[0], "tgt_pos",
                position,
                "targets", _enemies)));
        }

        Run(1);
        FxBuilder.instance.FreeAllFxEffect();
        Assert.Empty(FxBuilder.instance.fxs);
        Assert.Empty(LoggedErrors);
        Assert.All(preloads.Where(load => load.Value == WaitForLoadLevel.enProloadTypes.AudioClip),
            load => Assert.NotNull(AssetStore.Current.Load<AudioClip>(load.Key)));
    }

    private SceneObject? CreateEffect(string fx, string key, object value)
    {
        var parameters = JsonTree.Create("fx_id", fx, "sender", _shooter, "src_object", _shooter, key, value);
        parameters.SetEventCallback("on_hit",
            e => _events.Add((e.ps.GetSceneObject("target") is { } unit ? $"{RowOf(unit)}" : "ground", Now)));
        parameters.SetEventCallback("on_over", _ => _events.Add(("over", Now)));
        return ObjectBuilder.CreateFxEffect(parameters);
    }
}
