using System.Numerics;
using Movra.Engine.Templates;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

/// <summary>Base of tests that open screens made on the spot.</summary>
public abstract class ScreenTest : GameTest
{
    protected ScreenTest() => ComponentTypes.AddAssembly(typeof(TestScreen).Assembly);

    protected static UIMgr Screens => UIMgr.instance;

    /// <summary>Adds the template of a screen.</summary>
    /// <param name="kind">Settings of <see cref="TestScreen"/>.</param>
    protected void Define(string name, string kind = "",
        string content = """<sprite name="UI" width="400" height="300"/>""") =>
            Files.Add($"UI/{name}.xml", $"<template><TestScreen {kind}/><panel>{content}</panel></template>");

    /// <summary>Opens a screen and lets it start.</summary>
    protected TestScreen Open(string name, string text = "", bool restore = false)
    {
        var go = Screens.ShowUI(name, JsonTree.Create("text", text), restore)!;
        Frame();
        return go.Need<TestScreen>();
    }

    /// <summary>Clicks on the pixel where a widget is.</summary>
    /// <param name="across">From 0 at its left edge to 1 at its right.</param>
    protected static void Tap(LayoutBox widget, float across = 0.5f)
    {
        var (corners, camera) = (widget.WorldCorners, GlobalManager.uiCamera);
        var point = camera.WorldToViewport(Vector3.Lerp(corners[0] + corners[1], corners[2] + corners[3], across) / 2);
        PointerEvents.Current.Click(new Vector2(point.X * camera.PixelWidth, point.Y * camera.PixelHeight));
    }

    protected void Frame(int count = 1)
    {
        for (var i = 0; i < count; i++)
            Host.RunFrame(1 / 60f);
    }
}
