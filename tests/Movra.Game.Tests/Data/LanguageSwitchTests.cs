using Movra.Engine.Preferences;

namespace Movra.Game.Tests.Data;

public class LanguageSwitchTests : GameTest
{
    [Theory]
    [InlineData("Chinese-S", "Chinese-S", "UserPlatformLogin")]
    [InlineData("Thai", "English", "UserPlatformLogin")] // There are no Thai texts, so the game uses English.
    [InlineData("English", "English", "Update")]
    public void Selecting_another_language_returns_to_the_login(string chosenLanguage, string expectedLanguage,
        string expectedState)
    {
        Files.Add("localization/English.json", """{"hello":"English"}""");
        Files.Add("localization/Chinese-S.json", """{"hello":"Chinese-S"}""");
        LocalizationMgr.language = "English";
        LocalizationMgr.instance.LateStart();
        Game.GotoState("Update");

        Game.StartRoutine(LocalizationMgr.instance.SwitchLanguage(chosenLanguage));
        for (var i = 0; i < 5; i++)
            Host.RunFrame(0.02f);

        Assert.Equal((expectedLanguage, expectedLanguage),
            (Localization.Get("hello"), PreferenceStore.Current.GetString("Language")));
        Assert.Equal(expectedState, Game.currentState?.name);
    }
}
