/*
 * Covers two services of the game's global manager: finding the object under the pointer, and
 * playing background music. The tap test places a building before the camera and later covers it
 * with a widget. The music test drives a single audio source through restarts, overlapping
 * requests and the two ways to silence it, so its steps build on each other.
 */
using System.Numerics;
using Movra.Engine.Audio;
using Movra.Engine.Input;
using Movra.Engine.Physics;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Core;

public class BuildingTapAndMusicTests : GameTest
{
    [Fact]
    public void Tap_reaches_a_building_only_where_no_widget_covers_it()
    {
        var building = new SceneObject("house") { Layer = Layers.Get("Building") };
        building.AddComponent<BoxCollider>();
        building.SetPosition(0, 0, 10);
        InputState.Current.MovePointer(new Vector2(320, 512));
        Host.RunFrame(0.01f);
        var tapped = new List<SceneObject>();

        Assert.Same(building, GlobalManager.RaycastBuilding(out var hit, tapped.Add));
        // The box is 1 deep and centred at 10, so its near face is at 9.5.
        Assert.Equal(9.5f, hit.Point.Z, 3);
        Assert.Null(GlobalManager.RaycastXObject(out _, tapped.Add));

        new SceneObject("window", GlobalManager.uiRoot).AddComponent<TouchArea>();
        Host.RunFrame(0.01f);
        Assert.Null(GlobalManager.RaycastBuilding(out _, tapped.Add));
        // The callback has run once, for the successful hit, and not for the two attempts that
        // returned null.
        Assert.Equal([building], tapped);
    }

    [Fact]
    public void Music_plays_again_from_its_beginning_unless_it_is_switched_off()
    {
        foreach (var name in new[] { "music/city", "music/battle" })
            Files.Add(name + ".wav", File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "tone.wav")));
        var source = Game.Object.Need<AudioSource>();
        // An empty name asks for the current music again. Nothing has been played yet, so this
        // call must simply do no harm.
        Game.PlayBackGroundMusic("");
        Game.PlayBackGroundMusic("sound/music_main");
        Host.Run(1);
        Assert.True(Game.IsPlayingBackground());
        Game.PlayBackGroundMusic("");
        Assert.True(source.Loop);
        // After a second of playing, a position near 0 shows that the music was restarted and not
        // just left running.
        Assert.Equal(0, source.Position, 1);

        // Requests two pieces of music in a row. The first loads more slowly, but must not replace the second.
        Game.PlayBackGroundMusic("music/city");
        Game.PlayBackGroundMusic("sound/music_main");
        Host.Run(0.5f);
        Assert.Equal("sound/music_main", source.Clip!.Name);

        Game.StopBackGroundMusic();
        OtherManager.getInstance().SetVoiceOnOff("Voice_Background2", "OFF");
        Game.PlayBackGroundMusic("sound/music_battle");
        Host.Run(0.1f);
        Assert.False(Game.IsPlayingBackground());
        // While music is switched off, a request still remembers its clip, which resuming then
        // plays.
        Game.ResumeBackGroundMusic();
        Assert.True(Game.IsPlayingBackground());
        Assert.Equal("sound/music_battle", source.Clip!.Name);

        SettingMgr.s_inst.bgm_sound_on = false;
        Assert.True(source.Mute);
        Assert.False(SettingMgr.s_inst.bgm_sound_on);
    }
}
