using Movra.Engine.Assets;
using Movra.Engine.Web;

namespace Movra.Engine.Audio;

/// <summary>Downloads a sound by HTTP or HTTPS.</summary>
public sealed class AudioClipDownload : IOperation
{
    private const long MaxBytes = 32 << 20;

    public AudioClipDownload(string url)
    {
        var request = WebRequest.Get(url);
        request.UseCache = true;
        request.MaxReplyBytes = MaxBytes;
        request.Send(Decode);
    }

    public bool IsDone { get; private set; }

    /// <summary>The sound; null until it has been downloaded, and after a failure.</summary>
    public AudioClip? Clip { get; private set; }

    public string Error { get; private set; } = "";

    private void Decode(WebRequest request)
    {
        if (!request.IsSuccess)
        {
            Error = request.Error;
            IsDone = true;
            return;
        }
        var mainThread = GameHost.Current.MainThread;
        Task.Run(() =>
        {
            AudioClip? clip = null;
            var error = "";
            try
            {
                clip = new AudioClip(request.Bytes) { Name = request.Url };
            }
            catch (InvalidDataException e)
            {
                error = e.Message;
            }
            mainThread.Post(() => (Clip, Error, IsDone) = (clip, error, true));
        });
    }
}
