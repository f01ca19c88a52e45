using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Events;

/// <summary>Base of tests that use the screens of events by clicking and dragging.</summary>
public abstract class EventTest(string beginning, string? runningEvent = null)
    : ServerTest(beginning, "mid", runningEvent)
{
    protected static PropController Store => GlobalManager.main_actor!.GetPropController();

    /// <summary>
    /// Returns the first visible object with the given path below any part of the screen, or null if there is none.
    /// </summary>
    protected static SceneObject? FindShown(string screen, string path)
    {
        Assert.True(UIMgr.instance.IsUIActive(screen),
            $"{screen} should be open, not {UIMgr.instance.GetCurrentUI()?.uiName}");
        return Below(UIMgr.instance.GetUI(screen)!);

        SceneObject? Below(SceneObject scope) => scope.Find(path) is { ActiveInHierarchy: true } found ? found
            : scope.GetSubObjects().Where(child => child.ActiveSelf).Select(Below)
                .FirstOrDefault(deeper => deeper != null);
    }

    protected void WaitUntilIdle(float seconds = 4.5f)
    {
        Host.Run(0.2f);
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        Host.Run(seconds);
    }

    protected void OpenTab(string screen, string name)
    {
        WaitUntilIdle();
        UIMgr.instance.GetUI(screen)!.GetWidget<ScrollView>("TogglePanel")
            .Show(UIMgr.instance.GetUI(screen)!.Need("List/" + name));
        Tap(screen, "List/" + name);
    }

    protected void Tap(string screen, string path)
    {
        WaitUntilIdle();
        Assert.DoesNotContain(Logged, static line => line.Kind >= LogKind.Error);
        PointerEvents.Current.Click(
            PixelOf(FindShown(screen, path) ?? throw new InvalidOperationException($"{path} isn't shown")));
        WaitUntilIdle();
    }

    /// <summary>
    /// Drags an object onto another. The first movement goes upwards, because a sideways one would scroll the strip
    /// from which a piece is taken.
    /// </summary>
    protected void Drag(SceneObject from, SceneObject to)
    {
        var (pointer, start, end) = (PointerEvents.Current, PixelOf(from), PixelOf(to));
        pointer.Move(start);
        pointer.Press();
        foreach (var stop in (Vector2[])[start + 25 * Vector2.UnitY, (start + end) / 2, end])
        {
            pointer.Move(stop);
            Host.Run(0.05f);
        }
        pointer.Release();
        Host.Run(0.05f);
    }

    protected void AssertServerAgrees()
    {
        var server = Request("IndexAction.run").res;
        Assert.All(server.Goods("bagView.item_list"),
            item => Assert.Equal(item.count, Store.GetInt("bagView.item_list." + item.id)));
        Assert.Equal(server.GetInt("user_info.score.D"), Store.GetInt("user_info.score.D"));
    }

    private Vector2 PixelOf(SceneObject o)
    {
        o.GetComponent<Widget>()?.UpdateLayout();
        var at = PointerEvents.CameraOf(o)!.WorldToViewport(o.Transform.Position);
        return new Vector2(at.X * Host.Application.ScreenWidth, at.Y * Host.Application.ScreenHeight);
    }
}
