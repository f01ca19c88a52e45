using System.Diagnostics;
using System.Net.Sockets;
using System.Text;

namespace Movra.Server.Tests;

/// <summary>Tests the server as a separate program.</summary>
public sealed class ServerProgramTests : IDisposable
{
    private static readonly TimeSpan s_timeout = TimeSpan.FromMinutes(2);

    private readonly string _folder = Directory.CreateTempSubdirectory("movra-program").FullName;
    private Process? _server;

    public void Dispose()
    {
        _server?.Kill();
        _server?.WaitForExit();
        _server?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public async Task The_server_runs_from_any_folder_and_loses_nothing_when_killed()
    {
        using (var client = await SignIn())
            await client.CallOk("ShopAction.buy", ("item_id", "SPD1"), ("item_num", 1));
        _server!.Kill();
        await _server.WaitForExitAsync();

        using var secondClient = await SignIn();
        Assert.Equal(11, (await secondClient.CallOk("IndexAction.run")).Int("bagView.item_list.SPD1"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal("700", Convert.ToString((int)File.GetUnixFileMode(Path.Combine(_folder, "data")), 8));
    }

    [Fact]
    public async Task The_server_ends_without_waiting_for_connected_clients()
    {
        if (OperatingSystem.IsWindows())
            return;
        using var client = await SignIn();
        using var socket = await client.Connect();
        using var unfinishedRequest = new TcpClient();
        await unfinishedRequest.ConnectAsync(client.Http.BaseAddress!.Host, client.Http.BaseAddress.Port);
        unfinishedRequest.Client.Send(Encoding.ASCII.GetBytes(
            "POST /proxy.php?method=IndexAction.run HTTP/1.1\r\nHost: localhost\r\nContent-Length: 9\r\n"
            + "Content-Type: application/x-www-form-urlencoded\r\n\r\na"));
        // Uses the shell's own `kill`, because not every system has a program of this name.
        Process.Start("sh", ["-c", $"kill {_server!.Id}"]);
        await _server.WaitForExitAsync().WaitAsync(TimeSpan.FromSeconds(20));
        Assert.Equal(0, _server.ExitCode);
    }

    [Fact]
    public async Task A_request_cannot_write_lines_or_control_characters_into_the_log()
    {
        using var client = await SignIn();
        await client.Call("Forged%1B[2J%0D%0Aline");
        Assert.EndsWith("Forged?[2J??line", await ReadLineContaining("Forged"));
    }

    [Theory]
    [InlineData("--data", "")]
    [InlineData("--data", "no database, but long enough to be taken for the beginning of one")]
    [InlineData("--data", null)]
    [InlineData("--begin", """{"lord":""")]
    [InlineData("--begin", "[1]")]
    public async Task A_damaged_file_is_named_in_one_line_and_left_as_it_is(string option, string? content)
    {
        var file = Path.Combine(_folder, "damaged");
        File.WriteAllText(file, content);
        if (content == null)
        {
            File.Delete(file);
            var options = new LoopbackOptions { ContentFolder = TestGame.DownloadFolder, DatabaseFile = file };
            await (await LoopbackServer.StartAsync(options)).DisposeAsync();
            File.WriteAllBytes(file, File.ReadAllBytes(file)[..150_000]);
        }
        var before = File.ReadAllBytes(file);

        var server = StartServer(option, file);
        var error = await server.StandardError.ReadToEndAsync().WaitAsync(s_timeout);
        await server.WaitForExitAsync();

        Assert.Equal(1, server.ExitCode);
        Assert.Contains(file, Assert.Single(error.TrimEnd().Split('\n')));
        Assert.Equal(before, File.ReadAllBytes(file));
        Assert.Equal([file], Directory.GetFiles(_folder));
    }

    private Process StartServer(params string[] options)
    {
        var buildFolder = new DirectoryInfo(AppContext.BaseDirectory);
        var program =
            Path.Combine(buildFolder.Parent!.Parent!.FullName, "Movra.Server", buildFolder.Name, "Movra.Server.dll");
        _server?.Dispose();
        return _server = Process.Start(new ProcessStartInfo("dotnet", [program, "--port", "0", .. options])
        {
            RedirectStandardOutput = true, RedirectStandardError = true, WorkingDirectory = _folder,
        })!;
    }

    private async Task<TestClient> SignIn()
    {
        StartServer("--data", "data/players.db");
        var client = new TestClient(new Uri((await ReadLineContaining("listens")).Split(' ')[^1]));
        await client.LogIn("anna");
        return client;
    }

    private async Task<string> ReadLineContaining(string word) =>
        await _server!.StandardOutput.ReadLineAsync().WaitAsync(s_timeout) is var line && line!.Contains(word)
            ? line
            : await ReadLineContaining(word);
}
