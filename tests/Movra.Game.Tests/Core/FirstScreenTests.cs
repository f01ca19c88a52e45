/*
 * Opens the logo and advice screens from their templates and checks that they fill the screen, log
 * no errors, and that only the two logo screens write the logo message.
 */
namespace Movra.Game.Tests.Core;

public class FirstScreenTests : GameTest
{
    [Theory]
    [InlineData("LogoUI")]
    [InlineData("LogoUI2")]
    [InlineData("GameAdviceUI")]
    public void First_screens_open_from_their_templates(string name)
    {
        var screen = UIMgr.instance.ShowUI(name)!;
        Host.Run(0.5f);

        Assert.True(screen.ActiveInHierarchy);
        Assert.Equal(XUI.UI_TYPE.FULL_SCREEN, screen.Need<XUI>().uiType);
        Assert.Equal(name.StartsWith("Logo", StringComparison.Ordinal),
            Logged.Any(line => line.Text == "ui logo show"));
        Assert.DoesNotContain(Logged, line => line.Kind >= LogSeverity.Error);
    }
}
