using Movra.Desktop;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Assets;

namespace Movra.Game.Tests.Resources;

public class ProgramTests : HostTest
{
    [Theory]
    [InlineData("", true, null)]
    [InlineData("--server http://localhost:8080", true, "http://localhost:8080/")]
    [InlineData("--server http://kingdom:8080", false, null)]
    [InlineData("--server https://kingdom/movra/ --data here", true, "https://kingdom/movra/")]
    [InlineData("--server kingdom", false, null)]
    [InlineData("--server ftp://kingdom", false, null)]
    [InlineData("--data", false, null)]
    [InlineData("--other x", false, null)]
    public void Command_line_accepts_only_valid_options(string commandLine, bool isValid, string? server)
    {
        var options = ProgramOptions.Parse(commandLine.Split(' ', StringSplitOptions.RemoveEmptyEntries));

        Assert.Equal(isValid, options != null);
        Assert.Equal(server, options?.Server?.ToString());
    }

    [Fact]
    public void Server_addresses_are_added_to_the_client_configuration()
    {
        var files = new MemorySource();
        files.Add("server.json", """{"login_platform":"mobile","server_url":"http://old/"}""");
        AssetStore.Current.Mount(files);

        AssetStore.Current.Mount(
            new ServerConfigSource(AssetStore.Current, Task.FromResult(new Uri("http://kingdom/"))));

        Assert.Equal(
            """{"login_platform":"mobile","server_url":"http://kingdom/","server_update_url":"http://kingdom/download","down_url":"http://kingdom/download"}""",
            AssetStore.Current.ReadText("server.json"));
    }
}
