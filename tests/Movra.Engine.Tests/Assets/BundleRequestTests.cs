using System.Text;
using Movra.Engine.Assets;
using Movra.Engine.Tests.Web;

namespace Movra.Engine.Tests.Assets;

public sealed class BundleRequestTests : AssetTest
{
    private const string FirstVersion = "0123456789abcdef0123456789abcdef";
    private const string SecondVersion = "ffffffffffffffff0123456789abcdef";

    private readonly TestServer _server = new();

    private string Url => $"http://{_server.Address}/bundles/../hero.bundle";

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Each_version_is_downloaded_once()
    {
        var zip = Archive.Zip(("texture/ada.png", new Bitmap(5, 5).ToPng()));
        _server.Reply = _ => TestServer.Ok(Encoding.Latin1.GetString(zip));
        Assert.False(BundleRequest.IsCached(Url, FirstVersion));
        foreach (var version in new[] { FirstVersion, FirstVersion, SecondVersion })
        {
            var request = Fetch(version);
            Assert.Equal(("", 5, 1f), (request.Error, request.Bundle!.Load<Texture>("ada")!.Width, request.Progress));
            request.Bundle.Unload();
        }
        Assert.True(BundleRequest.IsCached(Url, FirstVersion));
        Assert.Equal(2, _server.Requests.Count);
    }

    [Fact]
    public void A_reply_that_is_no_bundle_is_an_error_and_not_cached()
    {
        _server.Reply = _ => TestServer.Ok("<html>please log in</html>");
        Assert.Contains("is no bundle", Fetch(FirstVersion).Error);
        Assert.False(BundleRequest.IsCached(Url, FirstVersion));

        _server.Reply = _ => "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
        var missing = Fetch(FirstVersion);
        Assert.Equal(("Not Found", null), (missing.Error, missing.Bundle));
    }

    [Fact]
    public void A_bundle_of_the_wrong_size_is_not_cached()
    {
        var zip = Archive.Zip(("texture/ada.png", new Bitmap(5, 5).ToPng()));
        _server.Reply = _ => TestServer.Ok(Encoding.Latin1.GetString(zip));
        foreach (var (size, isCached) in new[] { (zip.Length + 1, false), (zip.Length, true) })
        {
            Fetch(FirstVersion, size).Bundle!.Unload();
            Assert.Equal(isCached, BundleRequest.IsCached(Url, FirstVersion));
        }
    }

    private BundleRequest Fetch(string version, int size = 0)
    {
        var request = new BundleRequest(Url, version, size);
        RunUntilDone(request);
        return request;
    }
}
