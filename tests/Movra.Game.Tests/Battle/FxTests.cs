using Movra.Engine.Assets;

namespace Movra.Game.Tests.Battle;

public class FxTests : UnitFieldTest
{
    private readonly List<(string Event, float Time)> _events = [];
    private readonly SceneObject _shooter;
    private readonly List<SceneObject> _foes;

    public FxTests()
    {
        _shooter = Unit(true, 0);
        Unit(true, 2);
        _foes = [Unit(false, 10), Unit(false, 12), Unit(false, 14)];
    }

    /// <summary>The numbers in the expected events are the rows of the units hit. An ally stands in row 2.</summary>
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
    public void Effects_report_the_same_hits_with_and_without_graphics(string fx, string aim, string events,
        float seconds)
    {
        var shown = Shoot(false);
        var hidden = Shoot(true);

        Assert.Equal(events, string.Join(' ', shown.Select(hit => hit.Event)));
        Assert.Equal(seconds, shown[^1].Time, 0.12);
        Assert.Equal(shown, hidden);
        Assert.Empty(FxBuilder.instance.fxs);
        Assert.Empty(Errors);

        List<(string Event, float Time)> Shoot(bool isHidden)
        {
            BattleMgr.instance.SetIsNoGraphics(isHidden);
            BattleTimeMgr.instance.Init();
            _events.Clear();
            Create(fx, aim,
                aim switch { "targets" => _foes, "target_object" => _foes[2], _ => _foes[2].GetPosition() });
            Run(5);
            return [.. _events];
        }
    }

    [Fact]
    public void A_projectile_stops_during_a_pause_and_skips_dead_units()
    {
        _foes[1].GetBehaviorController().OnDeath(null);
        var fx = Create("arrow", "targets", _foes)!.Need<FxEffect>();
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
        Create("arrow", "speed", 8);
        Assert.Equal("over", Assert.Single(_events).Event);
        Assert.Contains("tgt_pos", Assert.Single(Errors));
        Assert.Empty(FxBuilder.instance.fxs);
    }

    [Fact]
    public void A_unit_never_removes_a_reused_effect_that_now_belongs_to_another_unit()
    {
        var (first, second) = (_shooter.GetAvatarController(), _foes[0].GetAvatarController());
        var ended = first.AddFX(null, "poisoned", null, 0.1f);
        Run(0.5f);
        var living = second.AddFX(null, "poisoned");
        first.RemoveFX(ended);
        first.RemoveAllFX();
        Assert.Equal(living, Assert.Single(FxBuilder.instance.fxs).uid);
    }

    [Fact]
    public void Every_row_of_the_table_can_be_shown_and_heard()
    {
        var preloads = new Dictionary<string, WaitForLoadLevel.enProloadTypes>();
        foreach (var id in ConfigManager.Table("fx").Keys)
        {
            FxEffect.GetPreLoadResource(id, preloads);
            var at = _foes[0].GetPosition();
            Assert.NotNull(ObjectBuilder.CreateFxEffect(JsonTree.Create(
                "fx_id", id, "src_object", _shooter, "src_pos", at, "target_object", _foes[0], "tgt_pos", at,
                "targets", _foes)));
        }

        Run(1);
        FxBuilder.instance.FreeAllFxEffect();
        Assert.Empty(FxBuilder.instance.fxs);
        Assert.Empty(Errors);
        Assert.All(preloads.Where(load => load.Value == WaitForLoadLevel.enProloadTypes.AudioClip),
            load => Assert.NotNull(AssetStore.Current.Load<AudioClip>(load.Key)));
    }

    private SceneObject? Create(string fx, string key, object value)
    {
        var ps = JsonTree.Create("fx_id", fx, "sender", _shooter, "src_object", _shooter, key, value);
        ps.SetEventCallback("on_hit",
            e => _events.Add((e.ps.GetSceneObject("target") is { } unit ? $"{RowOf(unit)}" : "ground", Now)));
        ps.SetEventCallback("on_over", _ => _events.Add(("over", Now)));
        return ObjectBuilder.CreateFxEffect(ps);
    }
}
