using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Base of tests that create single widgets from XML, in a window of 640 x 1024 units.</summary>
public abstract class WidgetTreeTest : GameTest
{
    /// <summary>Creates the object that the XML describes.</summary>
    protected SceneObject Make(string xml)
    {
        var issues = new List<TemplateIssue>();
        var template = AssetStore.Current.Templates.Parse("UI/test",
            $"<template><panel>{xml}</panel></template>", issues);
        Assert.Empty(issues);
        var root = template.Instantiate(GlobalManager.uiRoot);
        RunFrames();
        return root.Children[0];
    }

    protected void RunFrames(int count = 1)
    {
        for (var i = 0; i < count; i++)
            Host.RunFrame(1 / 60f);
    }

    /// <summary>Creates the player, with a property store that holds the given JSON.</summary>
    protected static PropController AddPlayer(string json = "{}")
    {
        var player = GlobalManager.main_actor = new SceneObject("player");
        player.AddComponent<EventController>();
        player.AddComponent<ZubCityController>();
        player.AddComponent<GuideController>();
        var store = player.AddComponent<PropController>();
        store.m_jsonTree = JsonTree.Parse(json)!;
        return store;
    }

    /// <summary>Returns the text of the first label in an object, or in its child at a path.</summary>
    protected static string TextOf(SceneObject obj, string path = "") =>
        FindChild(obj, path).NeedInChildren<Label>().Text;

    /// <summary>Returns the name of each visible widget below the parent, with its sprite or text.</summary>
    protected static IEnumerable<string> DescribeChildren(Component parent) =>
        from widget in parent.Object.GetComponentsInChildren<Widget>(includeInactive: false)
        where widget.Object != parent.Object
        let shown = widget is Sprite sprite ? sprite.Image : widget is Label label ? label.Text : ""
        where shown.Length > 0
        select $" {widget.Name}:{shown}{(widget.Grey ? " grey" : "")}";

    /// <summary>Clicks the middle of an object, or of its child at a path.</summary>
    protected void Click(SceneObject obj, string path = "")
    {
        var corners = FindChild(obj, path).Need<LayoutBox>().WorldCorners;
        PointerEvents.Current.Click(PixelOf((corners[0] + corners[2]) / 2));
    }

    protected static Vector2 PixelOf(Vector3 worldPosition)
    {
        var (camera, point) = (GlobalManager.uiCamera, GlobalManager.uiCamera.WorldToViewport(worldPosition));
        return new(point.X * camera.PixelWidth, point.Y * camera.PixelHeight);
    }

    private static SceneObject FindChild(SceneObject obj, string path) => path.Length > 0 ? obj.Need(path) : obj;
}
