using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Base of tests of single widgets, made from a piece of template on a desktop of 640 x 1024 units.</summary>
public abstract class WidgetTreeTest : GameTest
{
    /// <summary>Makes the one object that a piece of template describes.</summary>
    protected SceneObject Make(string xml)
    {
        var issues = new List<TemplateIssue>();
        var template = AssetStore.Current.Templates.Parse("UI/test", $"<template><panel>{xml}</panel></template>", issues);
        Assert.Empty(issues);
        var go = template.Instantiate(GlobalManager.uiRoot);
        Frame();
        return go.Children[0];
    }

    protected void Frame(int count = 1)
    {
        for (var i = 0; i < count; i++)
            Host.Frame(1 / 60f);
    }

    /// <summary>Clicks in the middle of an object, or of a child by its path.</summary>
    protected void Click(SceneObject go, string path = "")
    {
        var corners = (path.Length > 0 ? go.FindDeep(path)! : go).GetComponent<Region>()!.WorldCorners;
        PointerEvents.Current.Click(PixelOf((corners[0] + corners[2]) / 2));
    }

    protected static Vector2 PixelOf(Vector3 world)
    {
        var (camera, point) = (GlobalManager.uiCamera, GlobalManager.uiCamera.WorldToViewport(world));
        return new(point.X * camera.PixelWidth, point.Y * camera.PixelHeight);
    }
}
