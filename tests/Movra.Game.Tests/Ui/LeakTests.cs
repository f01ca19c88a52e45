/*
 * Guards against screens and player objects that stay in memory after they are destroyed. Visit
 * opens and destroys four screens and returns only weak references to them. The test then compares
 * the scene and light counts with those after the first visit, and expects no referenced object to
 * survive a collection.
 */
using System.Runtime.CompilerServices;
using Movra.Engine.Drawing;
using Movra.Shot;

namespace Movra.Game.Tests.Ui;

public sealed class LeakTests
{
    [Fact]
    public void Screens_and_players_that_are_gone_leave_nothing_behind()
    {
        using var game = new SampleGame();
        var gone = Visit(game);
        // Counted after one visit, so that whatever the first visit creates for good does not look
        // like growth.
        var running = (SceneRenderer.Current.All.Count, SceneRenderer.Current.Cameras.Count, Lights.Current.All.Count);

        // Listeners whose owner is gone give way when the next ones come.
        Visit(game);
        Visit(game);
        GC.Collect();

        Assert.Empty(
            gone.Select(static reference => reference.Target).OfType<SceneObject>().Select(static left => left.Name));
        Assert.Equal(running,
            (SceneRenderer.Current.All.Count, SceneRenderer.Current.Cameras.Count, Lights.Current.All.Count));
    }

    /// <summary>
    /// Without inlining, the locals that hold a screen end with this call and cannot keep it alive
    /// during the collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static List<WeakReference> Visit(SampleGame game)
    {
        var seen = new List<WeakReference>();
        foreach (var name in (string[])["PacketUI", "CastleBuildingInfoUI", "CityFunctionBuildingUI", "TreasureUI"])
        {
            game.Show(name);
            var screen = UIMgr.instance.FindUI(name)!;
            seen.AddRange([new(screen), new(GlobalManager.main_actor)]);
            UIMgr.instance.CloseUI(name);
            UIMgr.instance.DestoryUI(screen.Need<XUI>());
            GameHost.Current.Run(0.1f);
        }
        return seen;
    }
}
