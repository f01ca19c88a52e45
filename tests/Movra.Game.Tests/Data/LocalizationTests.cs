using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Preferences;
using Movra.Engine.Tests.Assets;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Data;

public class LocalizationTests : HostTest
{
    private readonly MemorySource _files = new();
    private readonly string? _deviceLocale = Environment.GetEnvironmentVariable("LC_ALL");

    public LocalizationTests()
    {
        AssetStore.Current.Mount(_files);
        var root = new SceneObject("root");
        root.AddComponent<ConfigManager>();
        root.AddComponent<UIMgr>();
        root.AddComponent<XStyleMgr>().defaultFont = root.AddComponent<UIFontMgr>().Object;
        foreach (var lang in new[] { "English", "German", "Chinese-T", "Persian" })
            _files.Add($"localization/{lang}.json", $$"""{"s_lang":"{{lang}}","lines":"a<br/>b<br/>c","broken":5}""");
    }

    public override void Dispose()
    {
        Environment.SetEnvironmentVariable("LC_ALL", _deviceLocale);
        ResourceManager.serverConfig = new JsonTree();
        base.Dispose();
    }

    [Theory]
    [InlineData("German", "en_US.UTF-8", "{}", "German", "en")]
    [InlineData("", "de_DE.UTF-8", "{}", "German", "de")]
    [InlineData("", "zh_TW", "{}", "Chinese-T", "zh_tw")]
    [InlineData("", "fa_IR", "{}", "Persian", "fa")]
    [InlineData("", "hu_HU", "{}", "English", "hu")]
    [InlineData("", "C", "{}", "English", "en")]
    [InlineData("Persian", "de_DE", """{"support_langs":["English","German"],"not_support_langs":["German"]}""",
        "German", "de")]
    [InlineData("Persian", "hu_HU", """{"not_support_langs":["Persian","English","Chinese-S"]}""", "Chinese-T", "hu")]
    public void The_players_choice_then_the_device_then_English_decides_the_language(
        string chosenLanguage, string deviceLocale, string serverConfig, string language, string deviceCode)
    {
        Environment.SetEnvironmentVariable("LC_ALL", deviceLocale);
        PreferenceStore.Current.SetString("Language", chosenLanguage);
        ResourceManager.serverConfig = JsonTree.Parse(serverConfig)!;

        LocalizationMgr.instance.Start();
        LocalizationMgr.CheckAndSetUserLanguage();

        Assert.Equal(language, Localization.Get("s_lang"));
        Assert.Equal(deviceCode, LocalizationMgr.os_lang_short);
        Assert.Equal(language, PreferenceStore.Current.GetString("Language"));
    }

    [Theory]
    [InlineData("Altar", "has been built.", "Altar has been built.")]
    [InlineData("祭坛", "建造完成。", "祭坛建造完成。")]
    [InlineData("祭坛", "Lv.3", "祭坛 Lv.3")]
    public void Texts_are_joined_with_a_space_unless_both_are_Chinese(string first, string second, string joined) =>
        Assert.Equal(joined, Localization.Join(first, second));

    [Theory]
    [InlineData("Troops", 12000, "Troops: 12,000")]
    [InlineData("部队", 12000, "部队：12,000")]
    [InlineData("Kingdom", "1203", "Kingdom: 1203")]
    public void Name_and_value_are_joined_with_the_colon_of_their_language(string name, object value, string joined) =>
        Assert.Equal(joined, Localization.NameValue(name, value));

    [Fact]
    public void Texts_contain_line_breaks_and_missing_texts_show_their_key()
    {
        LocalizationMgr.instance.LoadDictionary("English");

        Assert.Equal("a\nb\nc", Localization.Get("lines"));
        Assert.Equal(["broken", "none"], new[] { Localization.Get("broken"), Localization.Get("none") });
        Assert.Equal(["ok", "s_", "none"], new[] { "s_ok", "s_", "none" }.Select(UILocalizeMeshText.Localize));
        Assert.Throws<InvalidDataException>(() => LocalizationMgr.instance.LoadDictionary("Thai"));
    }

    [Theory]
    [InlineData(999, 100, "999", "999")]
    [InlineData(1000, 100, "1000", "1000")]
    [InlineData(1234, 100, "1.2K", "1.2K")]
    [InlineData(1050, 100, "1.0K", "1K")]
    [InlineData(1050, 10, "1.05K", "1.05K")]
    [InlineData(1005, 1, "1.005K", "1.005K")]
    [InlineData(2500000, 100, "2M500K", "2M500K")]
    [InlineData(-5000, 100, "-5000", "-5000")]
    public void Large_numbers_are_shortened(float number, int precision, string text, string resourceText)
    {
        _files.Add("config/locale_num.json",
            $$"""{"English":{"unit_1":"K","unit_1_val":1000,"unit_2":"M","unit_2_val":1000000,"precision":{{precision}} } }""");
        LocalizationMgr.language = "Thai";

        Assert.Equal(text, LocalizationMgr.FormatNumber(number));
        Assert.Equal(resourceText, LocalizationMgr.FormatNumberByResource(number));
    }

    [Fact]
    public void Sprites_and_scene_texts_follow_the_language_when_they_appear_again()
    {
        _files.Add("atlases/index.json", """{"title_German":"atlases/a","title_en":"atlases/a"}""");
        var titleObject = new SceneObject("title");
        var sprite = titleObject.AddComponent<Sprite>();
        var text = new SceneObject("text", titleObject).AddComponent<TextMesh>();
        text.Text = "s_lang";
        titleObject.AddComponent<UILocalizeSprite>().key = "title";
        text.Object.AddComponent<UILocalizeMeshText>();

        SwitchLanguage("English");
        Assert.Equal(("title_en", "English"), (sprite.Image, text.Text));
        SwitchLanguage("German");
        Assert.Equal(("title_German", "German"), (sprite.Image, text.Text));

        void SwitchLanguage(string language)
        {
            LocalizationMgr.language = language;
            LocalizationMgr.instance.LateStart();
            titleObject.SetActive(false);
            titleObject.SetActive(true);
            Host.RunFrame(0.02f);
        }
    }

    [Fact]
    public void Language_without_its_own_font_uses_the_default_font()
    {
        LocalizationMgr.language = "Russian";
        UIMgr.instance.SelectUIFont();
        LocalizationMgr.language = "English";
        UIMgr.instance.SelectUIFont();
        UIMgr.instance.SelectUIFont();

        Assert.Equal("fonts/default_font", FontSet.Current.Regular?.Name);
        Assert.Equal(
            ["load font :fonts/Tahoma", "load font :fonts/default_font", "load font :fonts/default_font",
                "load font from cache:fonts/default_font"],
            Logged.Select(line => line.Text).Where(text => text.StartsWith("load font")));
    }
}
