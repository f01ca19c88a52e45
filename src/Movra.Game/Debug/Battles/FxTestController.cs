/*
 * Plays the same 3-second effect twice, first paused for longer than it lasts and then
 * undisturbed, and checks whether its object is still active.
 */
namespace Movra.Game;

/// <summary>Tests that a visual effect ends after its duration, but not while it is paused.</summary>
public class FxTestController : TestControllerBase
{
    public override IEnumerator Test()
    {
        yield return EnterBatteleState();
        yield return TestFx();
    }

    public IEnumerator TestFx()
    {
        var fx = CreateFx();
        Assert(!fx.isPaused);
        fx.Pause();
        yield return Wait.Seconds(4);
        Assert(fx.Object.ActiveInHierarchy);
        fx.Resume();
        // The 4 paused seconds must not count, so the full 3 seconds are still left and end within
        // these 3.5.
        yield return Wait.Seconds(3.5f);
        Assert(!fx.Object.ActiveInHierarchy);
        fx = CreateFx();
        yield return Wait.Seconds(3.5f);
        Assert(!fx.Object.ActiveInHierarchy);
        Log.Info("test fx finish");

        static FxEffect CreateFx() => ObjectBuilder.CreateFxEffect(
            JsonTree.Create("fx_id", "blast", "keep_time", 3f, "src_pos", Vector3.Zero))!.Need<FxEffect>();
    }
}
