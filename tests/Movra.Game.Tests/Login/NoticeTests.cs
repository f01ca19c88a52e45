using System.Text;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Resources;

namespace Movra.Game.Tests.Login;

/// <summary>
/// Tests the notice that servers publish: it can let players in, ask them to update, or close the game.
/// </summary>
public sealed class NoticeTests : HostTest
{
    private readonly DownloadServer _server = new();

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData("""{"channel":"movra","version":"0.1.4"}""", "PlatformLoginUI", "Enter")]
    [InlineData("""{"channel":"movra","version":"0.2"}""", "PlatformLoginUI", "Enter")]
    [InlineData("""{"channel":"movra","version":"0.1.5"}""", "MessageBox", "Please update Movra to keep playing.")]
    [InlineData("""{"channel":"movra","version":"0.1.5","force_update":false}""", "MessageBox",
        "There is a new version of Movra.")]
    [InlineData("""{"channel":"movra","status":"closed"}""", "NoticeUI", "Close the game")]
    [InlineData("{}\n---English\nNews\nAll is well.", "NoticeUI", "All is well.")]
    public void The_notice_lets_the_player_in_warns_him_or_keeps_him_out(string notice, string screen, string text)
    {
        _server.ChangeFiles("notice.txt", _ => Encoding.UTF8.GetBytes(notice));
        _server.UseForNextLaunch();
        GlobalManager.Launch();

        Assert.True(SpinWait.SpinUntil(() =>
        {
            Host.RunFrame(0.02f);
            return UIMgr.instance.GetUI(screen) is { } ui
                && ui.GetComponentsInChildren<Label>()
                    .Any(label => label.Object.ActiveInHierarchy && label.Text.Trim() == text);
        }, 20_000));
        Assert.Equal(screen == "PlatformLoginUI", GlobalManager.instance.currentState is KuvUserPlatformLoginState);
    }
}
