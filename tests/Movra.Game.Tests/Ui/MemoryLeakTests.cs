/*
 * Verifies that destroyed screens and players can be garbage collected and that they leave no
 * drawables, cameras or lights registered. OpenAndDestroyScreens does the work and hands back weak
 * references. The test keeps those of the first round, repeats the round twice and only then
 * collects and compares.
 */
using System.Runtime.CompilerServices;
using Movra.Engine.Drawing;
using Movra.Shot;

namespace Movra.Game.Tests.Ui;

public sealed class MemoryLeakTests
{
    [Fact]
    public void Destroyed_screens_and_players_are_garbage_collected()
    {
        using var game = new SampleGame();
        var references = OpenAndDestroyScreens(game);
        var countsBefore =
            (SceneRenderer.Current.AllDrawables.Count, SceneRenderer.Current.Cameras.Count, Lights.Current.All.Count);

        // Opens the screens again, because listeners of destroyed objects are removed only when new listeners are
        // added.
        OpenAndDestroyScreens(game);
        OpenAndDestroyScreens(game);
        GC.Collect();

        // The target of a collected object is null and is dropped by OfType, so a failure lists
        // the names of the survivors.
        Assert.Empty(
            references.Select(static reference => reference.Target).OfType<SceneObject>()
                .Select(static survivor => survivor.Name));
        Assert.Equal(countsBefore,
            (SceneRenderer.Current.AllDrawables.Count, SceneRenderer.Current.Cameras.Count, Lights.Current.All.Count));
    }

    /// <summary>
    /// Inlined into the test, the strong references in these locals could last until the collection
    /// and make it fail.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static List<WeakReference> OpenAndDestroyScreens(SampleGame game)
    {
        var references = new List<WeakReference>();
        foreach (var name in (string[])["PacketUI", "CastleBuildingInfoUI", "CityFunctionBuildingUI", "TreasureUI"])
        {
            game.Show(name);
            var screen = UIMgr.instance.FindUI(name)!;
            // The player is recorded for each screen, while it is still the current one.
            references.AddRange([new(screen), new(GlobalManager.main_actor)]);
            UIMgr.instance.CloseUI(name);
            UIMgr.instance.DestoryUI(screen.Need<XUI>());
            GameHost.Current.Run(0.1f);
        }
        return references;
    }
}
