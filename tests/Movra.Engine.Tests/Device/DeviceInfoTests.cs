/*
 * Checks what the device layer promises a game on a desktop: which addresses it opens, how locales
 * become language names, that the device id outlasts a host, and how replies and messages reach
 * game code. The tests go through DeviceInfo.Current, so they depend on the host that is alive at
 * that moment.
 */
using Movra.Engine.Device;

namespace Movra.Engine.Tests.Device;

public sealed class DeviceInfoTests : HostTest
{
    [Theory]
    [InlineData(" https://example.org/a?b=1&c=$(x) ", true)]
    [InlineData("HTTP://example.org", true)]
    [InlineData("file:///etc/hostname", false)]
    [InlineData("/usr/bin/env", false)]
    [InlineData("C:\\Windows\\notepad.exe", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("example.org", false)]
    [InlineData("", false)]
    public void Only_web_addresses_are_opened(string url, bool isOpened)
    {
        Assert.Equal(isOpened, DeviceInfo.Current.OpenUrl(url));
        // LastUrl must stay empty after a refused address, so a case must not start with one left
        // by an earlier case.
        Assert.Equal(isOpened, DeviceInfo.Current.LastUrl.Length > 0);
    }

    [Theory]
    [InlineData("de_DE.UTF-8", "German")]
    [InlineData("zh-CN", "ChineseSimplified")]
    [InlineData("zh-Hant-HK", "ChineseTraditional")]
    [InlineData("zh_TW.UTF-8", "ChineseTraditional")]
    [InlineData("C.UTF-8", "Unknown")]
    [InlineData("", "Unknown")]
    public void A_locale_is_mapped_to_the_English_name_of_its_language(string locale, string name) =>
        Assert.Equal(name, SystemLanguage.NameOf(locale));

    [Fact]
    public void The_device_id_survives_a_restart()
    {
        var id = DeviceInfo.Current.UniqueId;
        Assert.Equal(32, id.Length);
        // The first host has to end before the second starts, so that the id must come from
        // something that outlives a host.
        Host.Dispose();
        using var host = new GameHost();
        Assert.Equal(id, DeviceInfo.Current.UniqueId);
    }

    [Fact]
    public void A_desktop_has_no_phone_services_and_messages_reach_their_object()
    {
        var replies = new List<string>();
        var device = DeviceInfo.Current;
        device.Services.Request("store", "buy", "{}", (error, _) => replies.Add(error));
        device.Services.RequestPermission("camera", granted => replies.Add($"{granted}"));
        Assert.Null(device.Services.CallWithResult("store", "products"));
        new SceneObject("Sdk", new SceneObject("Root")).AddComponent<Bridge>().Messages = replies;
        device.DeliverMessage("/Root/Sdk", "OnExit", "now");
        device.DeliverMessage("/Root/Sdk", "Dispose", "uncallable");
        device.DeliverMessage("/Nowhere", "OnExit", "now");
        // Replies and messages wait for the next frame, so nothing has arrived yet.
        Assert.Empty(replies);
        Host.RunFrame(0.01f);
        // Two of the three delivered messages leave no trace: Dispose is not marked as callable on
        // the bridge, and no object has the path /Nowhere.
        Assert.Equal([DesktopServices.NotAvailable, "True", "now"], replies);
    }

    private sealed class Bridge : Component
    {
        [NotInTemplate]
        public List<string> Messages = [];

        [Callable]
        private void OnExit(string text) => Messages.Add(text);
    }
}
