using System.Numerics;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Base of tests that define their own screens and open them.</summary>
public abstract class ScreenTest : GameTest
{
    protected ScreenTest() => ComponentTypes.AddAssembly(typeof(TestScreen).Assembly);

    protected static UIMgr Screens => UIMgr.instance;

    /// <summary>Adds the template of a screen with the given name.</summary>
    /// <param name="attributes">The attributes of the template's <see cref="TestScreen"/>.</param>
    protected void DefineScreen(string name, string attributes = "",
        string content = """<sprite name="UI" width="400" height="300"/>""") =>
            Files.Add($"UI/{name}.xml", $"<template><TestScreen {attributes}/><panel>{content}</panel></template>");

    /// <summary>Opens a screen and runs the frame in which it starts.</summary>
    protected TestScreen Open(string name, string text = "", bool restore = false)
    {
        var screenObject = Screens.ShowUI(name, JsonTree.Create("text", text), restore)!;
        RunFrames();
        return screenObject.Need<TestScreen>();
    }

    /// <summary>
    /// Clicks at the position of a widget. If another widget covers it, the other one receives the click.
    /// </summary>
    /// <param name="across">Where to click, from 0 at the widget's left edge to 1 at its right edge.</param>
    protected static void Tap(LayoutBox widget, float across = 0.5f)
    {
        var (corners, camera) = (widget.WorldCorners, GlobalManager.uiCamera);
        var point = camera.WorldToViewport(Vector3.Lerp(corners[0] + corners[1], corners[2] + corners[3], across) / 2);
        PointerEvents.Current.Click(new Vector2(point.X * camera.PixelWidth, point.Y * camera.PixelHeight));
    }

    protected void RunFrames(int count = 1)
    {
        for (var i = 0; i < count; i++)
            Host.RunFrame(1 / 60f);
    }
}
