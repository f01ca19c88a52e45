/*
 * Plays the server side of the web tests on a loopback port. The constructor starts an accept loop
 * that gives each connection its own ServeAsync task, which records the request and then either
 * upgrades to a web socket or writes the bytes of Reply. The properties are read while a
 * connection is served, so a test must set them before its client connects. Dispose stops the
 * listener, which ends the loop.
 */
using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text;

namespace Movra.Engine.Tests.Web;

/// <summary>
/// A server that answers the first request of each connection with the bytes that a test chooses, or turns the
/// connection into a web socket.
/// </summary>
internal sealed class TestServer : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port, so several servers can run at once. Address shows
    /// the chosen port only after Start.
    /// </summary>
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);

    public TestServer()
    {
        _listener.Start();
        _ = AcceptAsync();
    }

    public string Address => _listener.LocalEndpoint.ToString()!;

    /// <summary>
    /// Returns the reply to a request, or null to send nothing. Each character stands for a byte (Latin-1).
    /// </summary>
    public Func<string, string?> Reply { get; set; } = _ => null;

    public Func<WebSocket, Task>? SocketHandler { get; set; }

    /// <summary>Whether the connection stays open after the reply.</summary>
    public bool KeepsConnectionOpen { get; set; }

    public List<string> Requests { get; } = [];

    /// <summary>
    /// The character count is the right length because one character becomes one byte: "hé" counts
    /// as 2. Each extra header must end with a line break, or the empty line before the body would
    /// be missing.
    /// </summary>
    public static string Ok(string body, string headers = "") =>
        $"HTTP/1.1 200 OK\r\nContent-Length: {body.Length}\r\nConnection: close\r\n{headers}\r\n{body}";

    public void Dispose() => _listener.Stop();

    private async Task AcceptAsync()
    {
        while (true)
        {
            TcpClient client;
            try
            {
                client = await _listener.AcceptTcpClientAsync();
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                // Stopping the listener makes the pending accept throw, which is the normal end of
                // the loop.
                return;
            }
            _ = ServeAsync(client);
        }
    }

    private async Task ServeAsync(TcpClient client)
    {
        // Closes the connection on leaving the method, so a null reply looks to the client like a
        // connection that ends without an answer.
        using var _ = client;
        var stream = client.GetStream();
        var request = await ReadRequestAsync(stream);
        lock (Requests)
            Requests.Add(request);
        if (SocketHandler != null)
        {
            // The header name is matched without regard to case, and Trim also removes the
            // carriage return that splitting at the line feed leaves behind.
            var key = request.Split('\n')
                .First(l => l.StartsWith("Sec-WebSocket-Key", StringComparison.OrdinalIgnoreCase))
                .Split(':')[1].Trim();
            // The web socket protocol demands this hash of the client's key and a fixed text. A
            // client refuses the upgrade if it differs.
            var accept = Convert.ToBase64String(
                SHA1.HashData(Encoding.ASCII.GetBytes(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11")));
            await stream.WriteAsync(Encoding.ASCII.GetBytes(
                "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                + $"Sec-WebSocket-Accept: {accept}\r\n\r\n"));
            using var socket = WebSocket.CreateFromStream(stream, new WebSocketCreationOptions { IsServer = true });
            await SocketHandler(socket);
            return;
        }
        if (Reply(request) is { } reply)
            await stream.WriteAsync(Encoding.Latin1.GetBytes(reply));
        // Outlasts the short timeouts of the tests, so the client has to give up first.
        if (KeepsConnectionOpen)
            await Task.Delay(30_000);
    }

    /// <summary>
    /// Reads until the headers and the announced body are complete, as a request may arrive in
    /// several pieces. With the header end at 100 and a content length of 5, it returns at 109
    /// characters, 4 being the empty line. Without a length header the body counts as empty, and if
    /// the client closes early the text so far is returned.
    /// </summary>
    private static async Task<string> ReadRequestAsync(NetworkStream stream)
    {
        var request = "";
        var buffer = new byte[64 << 10];
        while (true)
        {
            var count = await stream.ReadAsync(buffer);
            request += Encoding.Latin1.GetString(buffer, 0, count);
            var headerEnd = request.IndexOf("\r\n\r\n", StringComparison.Ordinal);
            if (count == 0)
                return request;
            if (headerEnd < 0)
                continue;
            var lengthHeader = request.Split('\n')
                .FirstOrDefault(l => l.StartsWith("Content-Length:", StringComparison.OrdinalIgnoreCase));
            if (request.Length >= headerEnd + 4 + (lengthHeader == null ? 0 : int.Parse(lengthHeader.Split(':')[1])))
                return request;
        }
    }
}
