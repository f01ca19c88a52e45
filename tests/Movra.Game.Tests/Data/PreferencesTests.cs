/*
 * Checks what the player's preferences keep: values with an expiry time, sound settings, battle
 * settings and storage per lord, and the text that copying a chat message leaves on the clipboard.
 * SignIn creates the main actor whose ids select a lord's settings, and calling it again switches
 * to another lord while the first storage object stays usable. The main actor is static, so
 * Dispose clears it.
 */
using Movra.Engine.Input;
using Movra.Engine.Preferences;
using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Data;

public class PreferencesTests : HostTest
{
    public override void Dispose()
    {
        GlobalManager.main_actor = null;
        base.Dispose();
    }

    [Fact]
    public void Value_expires_and_a_new_value_keeps_the_expiry_time()
    {
        using var clock = new ManualClock();
        PlayerPrefsManager.SetInt("k", 1, 60);
        PlayerPrefsManager.SetString("forever", "x");

        clock.Advance(59);
        // Written without an expiry time, the new value keeps the old deadline: it is still there
        // after 59 seconds and gone after exactly 60, when the default 7 is returned.
        PlayerPrefsManager.SetInt("k", 2);
        Assert.Equal(2, PlayerPrefsManager.GetInt("k", 7));
        clock.Advance(1);
        Assert.Equal(7, PlayerPrefsManager.GetInt("k", 7));
        Assert.Equal("x", PlayerPrefsManager.GetString("forever"));
    }

    [Fact]
    public void Sound_settings_are_kept_once_saved()
    {
        var settings = OtherManager.getInstance();
        Assert.All(OtherManager.list_key,
            key => Assert.Equal(("ON", 1f), (settings.GetVoiceOnOff(key), settings.GetVoiceValue(key))));
        Assert.False(settings.IsAutoFps());

        settings.SetVoiceOnOff("Voice_Sound2", "OFF");
        settings.SetVoiceValue("Voice_Background2", 0.5f);
        // A new instance reads what is stored, so it still sees "ON" until SaveData has run.
        Assert.Equal("ON", new OtherManager().GetVoiceOnOff("Voice_Sound2"));
        settings.SaveData();

        var reloaded = new OtherManager();
        // A single call for Voice_Sound2 leaves four of the five keys "OFF".
        Assert.Equal(["ON", "OFF", "OFF", "OFF", "OFF"], OtherManager.list_key.Select(reloaded.GetVoiceOnOff));
        Assert.Equal(0.5f, reloaded.GetVoiceValue("Voice_Background2"));
    }

    [Fact]
    public void Each_lord_has_settings_of_its_own()
    {
        var settings = OtherManager.getInstance();
        var firstStorage = SignIn("1", "");
        Assert.Equal("", settings.GetBattleOnOff("Battle_Set_Hero_Hp"));
        settings.initBattleSet();
        // Written directly under the key with the lord's id in front, to show that a second
        // initBattleSet fills in only missing settings and keeps "OFF".
        PreferenceStore.Current.SetString("1_Battle_Set_Hero_Hp", "OFF");
        settings.initBattleSet();
        firstStorage.SetInt("order_count", 3);

        Assert.Equal("OFF", settings.GetBattleOnOff("Battle_Set_Hero_Hp"));
        var secondStorage = SignIn("2", "p2");
        settings.initBattleSet();
        Assert.Equal("ON", settings.GetBattleOnOff("Battle_Set_Hero_Hp"));
        Assert.Equal((3, 0), (firstStorage.GetInt("order_count"), secondStorage.GetInt("order_count")));
        // The storage key starts with the account id "p2", not with the lord id "2".
        Assert.Equal("p2_x", secondStorage.__GetStorageKey("x"));
    }

    [Fact]
    public void Copied_chat_text_loses_its_markup()
    {
        new SceneObject("ui").AddComponent<UIMgr>();
        SignIn("1", "");
        GlobalManager.main_actor!.AddComponent<ChatController>();
        // "[today]" looks like a tag but is plain text, so it has to survive the removal of
        // colour, link and underline tags.
        const string text = "[00ff00]See[-] [url='event:KINGDOM_POS,1,2,3'][u]the lair (K:1)[/u][/url] [today]";

        OtherManager.getInstance().SetSystemCopyContent(text, false);
        Assert.Equal("See the lair (K:1) [today]", InputState.Current.Clipboard);
        OtherManager.getInstance().SetSystemCopyContent("", false);
        // The empty text has no link, so the one found here still comes from the first copy.
        Assert.Equal("[url='event:KINGDOM_POS,1,2,3']", OtherManager.getInstance().s_translatObj?.GetString("url"));
        OtherManager.getInstance().SetSystemCopyContent(text, true);
        Assert.Equal(text, InputState.Current.Clipboard);
    }

    private PlayerLocalStorageController SignIn(string lordId, string accountId)
    {
        var actor = GlobalManager.main_actor = new SceneObject("actor");
        actor.AddComponent<PropController>().m_jsonTree = JsonTree.Create("lord.uid", lordId, "id", accountId);
        var storage = actor.AddComponent<PlayerLocalStorageController>();
        // Lets the new components start before a test uses the storage.
        Host.RunFrame(0.02f);
        return storage;
    }
}
