using System.Net.WebSockets;
using System.Text.Json.Nodes;
using Movra.Protocol;

namespace Movra.Server.Tests;

/// <summary>A minimal client that sends actions and socket messages as the game does.</summary>
internal sealed class TestClient(Uri serverUri) : IDisposable
{
    private const short NoticeNumber = 1110;

    private readonly HttpClient _http = new() { BaseAddress = serverUri, Timeout = TimeSpan.FromSeconds(20) };

    public TestClient(LoopbackServer server)
        : this(server.Address)
    {
    }

    public string Token { get; set; } = "";

    /// <summary>The "info" of the reply to the last successful login.</summary>
    public JsonNode LoginInfo { get; private set; } = new JsonObject();

    /// <summary>Proves to the socket server which player has signed in.</summary>
    public string Ticket => (string)LoginInfo["socket_ticket"]!;

    public HttpClient Http => _http;

    public static async Task<TestClient> SignIn(LoopbackServer server, string uid = "device-1")
    {
        var client = new TestClient(server);
        Assert.Equal("ok", (string?)(await client.LogIn(uid))["msg"]);
        return client;
    }

    public async Task<JsonNode> LogIn(string uid, string kind = "GU", string password = "")
    {
        var reply = await Post(
            $"index.php?method=IndexAction.index&uid={uid}&fid={uid}&pw={(password.Length > 0 ? password : uid)}&uid_type={kind}&reg=1",
            []);
        if (reply["info"] is JsonObject info && info["access_token"] != null)
        {
            LoginInfo = info;
            Token = (string)info["access_token"]!;
        }
        return reply;
    }

    /// <summary>Sends an action, and returns the whole reply.</summary>
    public Task<JsonNode> Call(string method, params (string Key, object Value)[] fields)
    {
        var form = fields.ToDictionary(field => field.Key,
            field => Convert.ToString(field.Value, System.Globalization.CultureInfo.InvariantCulture)!);
        form["device"] = "2";
        form["access_token"] = Token;
        return Post($"proxy.php?method={method}", form);
    }

    /// <summary>Sends an action that has to succeed, and returns the "info" of its reply.</summary>
    public async Task<JsonNode> CallOk(string method, params (string Key, object Value)[] fields)
    {
        var reply = await Call(method, fields);
        Assert.True((string?)reply["msg"] == "ok", $"{method}: {reply["msg"]}");
        return reply["info"]!;
    }

    public async Task<ClientWebSocket> OpenSocket(string? address = null)
    {
        var socket = new ClientWebSocket();
        await socket.ConnectAsync(new Uri(address ?? (string)LoginInfo["ws_server_url"]![0]!), CancellationToken.None);
        return socket;
    }

    /// <summary>Opens a socket, signs in the player with id 1, and skips the messages that follow a login.</summary>
    public async Task<ClientWebSocket> Connect()
    {
        var socket = await OpenSocket();
        await Request(socket, 1010, $$"""{"uidk":"1_1","ticket":"{{Ticket}}"}""");
        await SkipMessages(socket);
        return socket;
    }

    /// <summary>
    /// Skips all messages that the server has sent so far: sends a heartbeat and waits for its reply.
    /// </summary>
    public static async Task SkipMessages(ClientWebSocket socket)
    {
        var frame = await Request(socket, 1, "{}");
        while (frame.Number != 2)
            frame = await ReadNext(socket);
    }

    public static async Task<SocketFrame> Request(ClientWebSocket socket, short number, string body)
    {
        await socket.SendAsync(
            SocketFrame.Encode(number, body), WebSocketMessageType.Binary, true, CancellationToken.None);
        return await ReadNext(socket);
    }

    /// <summary>Returns the next message other than notices, which can come at any time.</summary>
    public static async Task<SocketFrame> ReadNext(ClientWebSocket socket) =>
        await Read(socket) is { Number: not NoticeNumber } frame ? frame : await ReadNext(socket);

    /// <summary>Skips other messages and returns the text of the next notice.</summary>
    public static async Task<string> ReadNextNotice(ClientWebSocket socket) =>
        await Read(socket) is { Number: NoticeNumber } frame ? frame.Text : await ReadNextNotice(socket);

    private static async Task<SocketFrame> Read(ClientWebSocket socket)
    {
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(10));
        var buffer = new byte[1 << 16];
        var received = await socket.ReceiveAsync(buffer, timeout.Token);
        Assert.True(SocketFrame.TryRead(buffer.AsMemory(0, received.Count), out var frame));
        return frame;
    }

    public void Dispose() => _http.Dispose();

    private async Task<JsonNode> Post(string address, Dictionary<string, string> form)
    {
        using var response = await _http.PostAsync(address, new FormUrlEncodedContent(form));
        response.EnsureSuccessStatusCode();
        return JsonNode.Parse(await response.Content.ReadAsStringAsync())!;
    }
}
