using System.Numerics;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class ModelPreviewTests : WidgetTreeTest
{
    private readonly XModelPreviewer _previewer;
    private int _loadCount;

    public ModelPreviewTests()
    {
        Files.Add("models/hero.xml", """
            <template>
              <object name="hero">
                <Animator/>
                <joint name="Arm"/>
                <clip name="Idle" length="1" loop="true"/>
                <clip name="Attack1" length="0.5"/>
                <clip name="Walk" length="1"/>
                <clip name="Win" length="0.5"/>
              </object>
            </template>
            """);
        Files.Add("models/statue.xml", """
            <template>
              <object name="statue">
                <Animator/>
                <joint name="Arm"/>
                <clip name="Win" length="0.5"/>
              </object>
            </template>
            """);
        Files.Add("models/mount.xml",
            """<template><object name="mount"><object name="Ride_On" y="1"/></object></template>""");
        _previewer = Make("""<object><XModelPreviewer width="200" height="300"/></object>""").Need<XModelPreviewer>();
    }

    [Fact]
    public void A_model_stands_on_its_mount_and_only_the_preview_camera_sees_it()
    {
        Preview("models/hero", "models/mount");
        var (previewRoot, mount) = (_previewer.previewNode!, _previewer.loadModel.ride!);
        var camera = previewRoot.NeedInChildren<Camera>();
        Assert.Equal("stand_pos", mount.Parent!.Name);
        Assert.Equal("Ride_On", _previewer.loadModel.model!.Parent!.Name);
        Assert.Equal(1 << mount.Layer, camera.CullingMask);
        Assert.All(previewRoot.GetComponentsInChildren<Light>(), light =>
            Assert.Equal(camera.CullingMask, light.CullingMask));
        Assert.Same(camera.Target, _previewer.Texture);

        Preview("models/hero", "models/mount");
        Assert.Equal(1, _loadCount);
        Preview("models/hero", "");
        Assert.Equal((2, previewRoot), (_loadCount, _previewer.previewNode));
        Assert.Single(previewRoot.Need("stand_pos").Children);

        _previewer.Object.SetActive(false);
        RunFrames();
        Assert.True(previewRoot.IsDestroyed);
        Assert.Null(_previewer.Texture);
        _previewer.Object.SetActive(true);
        Preview("models/hero", "");
        Assert.Equal(3, _loadCount);
    }

    [Fact]
    public void A_model_has_one_hue_at_a_time_and_its_glow_gets_a_masked_shader()
    {
        Files.Add("config/fx.json", """{"red":{"type":"color_hue"},"blue":{"type":"color_hue"}}""");
        Files.Add("models/ghost.xml", """<template><object name="ghost"><particles/></object></template>""");
        _previewer.fx_hue_id = "red";
        Preview("models/ghost", "");
        var model = _previewer.loadModel.model!;
        Assert.Equal(["red"], ReadHues());
        _previewer.fx_hue_id = "blue";
        Assert.Equal(["blue"], ReadHues());
        _previewer.fx_hue_id = "unknown";
        Assert.Empty(ReadHues());
        Assert.Single(Logged, line => line.Text == "fail to create hue fx unknown");

        var (glow, sharedMaterial) = (model.NeedInChildren<Renderer>(), new Material("Mobile/Particles/Additive"));
        glow.Material = sharedMaterial;
        XModelPreviewer.FixShaders(model);
        Assert.Equal(("Particles/AdditiveMask", "Mobile/Particles/Additive"),
            (glow.Material.Shader.Name, sharedMaterial.Shader.Name));

        List<string> ReadHues() => model.GetComponentsInChildren<FxEffect>().ConvertAll(fx => fx.Object.Name);
    }

    [Theory]
    [InlineData("models/hero", "", "Idle", "Attack1 Win Attack1")]
    [InlineData("models/hero", "Walk", "Walk", "Attack1 Win Attack1")]
    [InlineData("models/statue", "", "", "Win Win Win")]
    public void Clicks_play_a_models_animations_and_then_it_returns_to_idle(string path, string prefix,
        string startAnimation,
        string expected)
    {
        _previewer.prefixAnimName = prefix;
        Preview(path, "");
        Assert.Equal(startAnimation, _previewer.curAnimName);
        var idleCount = 0;
        _previewer.animFinishCb = () => idleCount++;
        Assert.Equal(expected,
            string.Join(' ', Enumerable.Range(0, 3).Select(_ => { Click(
                _previewer.Object); return _previewer.curAnimName; })));
        Host.Run(2);
        Assert.Equal(("Idle", 1), (_previewer.curAnimName, idleCount));
        _previewer.shield_click = true;
        Click(_previewer.Object);
        Assert.Equal("Idle", _previewer.curAnimName);
    }

    [Fact]
    public void Random_start_animations_never_play_twice_in_a_row()
    {
        _previewer.randomPreAnim = true;
        var shownAnimations = new List<string>();
        for (var i = 1; i <= 8; i++)
        {
            _previewer.PreviewModel("preview", "models/hero", i, "", false, null);
            Host.Run(0.1f);
            shownAnimations.Add(_previewer.curAnimName);
        }
        Assert.Equal(["Attack1", "Win"], shownAnimations.Distinct().Order());
        Assert.All(shownAnimations.Zip(shownAnimations.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
    }

    [Fact]
    public void Effects_are_attached_to_the_model()
    {
        Files.Add("config/fx.json",
            """{"glow":{"res_path":"models/mount"},"lost":{"res_path":"models/mount","src_bone":"Tail"}}""");
        Preview("models/hero", "");
        var model = _previewer.loadModel.model!;
        _previewer.fxID = "glow";
        RunFrames();
        Assert.Equal(model.Layer, model.Need("mount").Layer);
        _previewer.fxID = "lost";
        RunFrames();
        Assert.Null(model.Find("mount"));
        Assert.Contains(Logged, line => line.Text.Contains("fail to find bone Tail fx id:lost"));
    }

    [Theory]
    [InlineData(true, 300)]
    [InlineData(false, 0)]
    public void A_drag_turns_the_model_about_its_upright_axis(bool canRotate, float degrees)
    {
        _previewer.isCanRotate = canRotate;
        Preview("models/hero", "");
        var (events, startPixel) = (PointerEvents.Current, PixelOf(_previewer.Object.GetPosition()));
        events.Move(startPixel);
        events.Press();
        events.Move(startPixel + new Vector2(60, 40) * UIRoot.Current!.PixelsPerUnit);
        events.Release();
        Assert.Equal(0,
            Vector3.Distance(new Vector3(0, degrees, 0), _previewer.loadModel.model!.Transform.LocalEulerAngles), 0.1f);
    }

    [Fact]
    public void A_saved_picture_is_named_after_its_monster()
    {
        Files.Add("niutouren_1.xml", "<template><object/></template>");
        Files.Add("niutouren_3.xml", "<template><object/></template>");
        _previewer.SaveMonsterPng();
        Host.Run(1.5f);
        var file = Assert.Single(Directory.GetFiles(Host.Options.DataFolder, "*.png"));
        Assert.Equal(("icon_niutouren_1.png", (256, 512)),
            (Path.GetFileName(file), Bitmap.ReadSize(File.ReadAllBytes(file))));
    }

    private void Preview(string path, string mount)
    {
        _previewer.PreviewModel("preview", path, 1, mount, false, () => _loadCount++);
        Host.Run(0.1f);
    }
}
