using System.Numerics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Events;

/// <summary>Base class of tests that click and drag on the screens of events.</summary>
public abstract class EventTest(string initialData, string? runningEvent = null)
    : ServerTest(initialData, "mid", runningEvent)
{
    protected static PropController Store => GlobalManager.main_actor!.GetPropController();

    /// <summary>
    /// Returns a visible object whose path ends with the given path, or null if the screen contains none.
    /// </summary>
    protected static SceneObject? FindVisible(string screen, string path)
    {
        Assert.True(UIMgr.instance.IsUIActive(screen),
            $"{screen} should be open, not {UIMgr.instance.GetCurrentUI()?.uiName}");
        return FindBelow(UIMgr.instance.GetUI(screen)!);

        SceneObject? FindBelow(SceneObject parent) => parent.Find(path) is { ActiveInHierarchy: true } found ? found
            : parent.GetSubObjects().Where(child => child.ActiveSelf).Select(FindBelow)
                .FirstOrDefault(descendant => descendant != null);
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
        Assert.DoesNotContain(Logged, static line => line.Kind >= LogSeverity.Error);
        PointerEvents.Current.Click(
            PixelOf(FindVisible(screen, path) ?? throw new InvalidOperationException($"{path} isn't shown")));
        WaitUntilIdle();
    }

    /// <summary>
    /// Drags an object onto another. The pointer moves upwards first, because a sideways movement would scroll the
    /// strip of puzzle pieces instead of taking a piece out of it.
    /// </summary>
    protected void Drag(SceneObject from, SceneObject to)
    {
        var (pointer, start, end) = (PointerEvents.Current, PixelOf(from), PixelOf(to));
        pointer.Move(start);
        pointer.Press();
        foreach (var waypoint in (Vector2[])[start + 25 * Vector2.UnitY, (start + end) / 2, end])
        {
            pointer.Move(waypoint);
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

    private Vector2 PixelOf(SceneObject target)
    {
        target.GetComponent<Widget>()?.UpdateLayout();
        var viewportPoint = PointerEvents.CameraOf(target)!.WorldToViewport(target.Transform.Position);
        return new Vector2(viewportPoint.X * Host.Application.ScreenWidth,
            viewportPoint.Y * Host.Application.ScreenHeight);
    }
}
