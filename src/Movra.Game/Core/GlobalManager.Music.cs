namespace Movra.Game;

public sealed partial class GlobalManager
{
    private const string MusicSetting = "Voice_Background2";

    /// <summary>Plays music from the beginning. An empty name restarts the current music.</summary>
    public void PlayBackGroundMusic(string name)
    {
        if (name.Length > 0)
            m_defaultMusic = name;
        if (NameOrCurrent(name) is { Length: > 0 } music)
            StartRoutine(PlayBackGroundMusicAsync(m_bgmName = music));
    }

    /// <summary>Plays music from a URL, from the beginning. An empty URL restarts the current music.</summary>
    public void PlayBackGroundMusicByUrl(string url)
    {
        if (NameOrCurrent(url) is { Length: > 0 } music)
            StartRoutine(PlayBackGroundMusicAsyncByUrl(
                m_bgmName = music, static () => UIMgr.instance.ShowMessage(Localization.Get("sound_url_silent"))));
    }

    /// <summary>
    /// Plays the music of the city or the world map. This is the music from the URL that the player has chosen or, if
    /// there is none, the game's default.
    /// </summary>
    public void PlayCustomOrDefaultMusic(string url, string defaultName)
    {
        m_defaultMusic = defaultName;
        if (url.Length == 0)
            PlayBackGroundMusic(defaultName);
        else
            StartRoutine(PlayBackGroundMusicAsyncByUrl(m_bgmName = url, () => PlayBackGroundMusic(defaultName)));
    }

    /// <summary>Plays the game's default music again if the player has removed the URL of the current music.</summary>
    public void ReturnToDefaultMusic()
    {
        if (m_bgmName != m_defaultMusic && m_bgmName != MAIN_CITY_BGM_URL && m_bgmName != OCCUPATION_BGM_URL
            && m_bgmName != WORLD_BGM_URL)
            PlayBackGroundMusic(m_defaultMusic);
    }

    public void SetBackGroundMusicVol(float vol)
    {
        if (m_bgm.Clip != null)
            m_bgm.Volume = vol;
    }

    public void StopBackGroundMusic()
    {
        if (m_bgm.Clip != null)
            m_bgm.Stop();
    }

    public void ResumeBackGroundMusic()
    {
        if (m_bgm.Clip != null)
            m_bgm.Play();
    }

    public bool IsPlayingBackground() => m_bgm.Clip != null && m_bgm.IsPlaying;

    internal void MuteBackGroundMusic(bool mute) => m_bgm.Mute = mute;

    private string NameOrCurrent(string name) => string.IsNullOrEmpty(name) ? m_bgmName : name;

    // Loads music and plays it, unless other music is requested in the meantime.
    private IEnumerator PlayBackGroundMusicAsync(string name)
    {
        if (m_clipName != name || m_bgm.Clip == null)
        {
            var load = this.StartStepRoutine<AudioClip>(ResourceManager.LoadAssetAsync<AudioClip>(name));
            yield return load.routineHandle;
            if (m_bgmName != name)
                yield break;
            (m_bgm.Clip, m_clipName) = (load.Value, name);
        }
        StartMusic();
    }

    private IEnumerator PlayBackGroundMusicAsyncByUrl(string url, Action onFailed)
    {
        if (m_clipName != url || m_bgm.Clip == null)
        {
            var download = new AudioClipDownload(url);
            yield return download;
            if (m_bgmName != url)
                yield break;
            if (download.Clip == null)
            {
                Log.Error(download.Error);
                // The previous music keeps playing, so its name becomes the current one again.
                m_bgmName = m_clipName;
                onFailed();
                yield break;
            }
            (m_bgm.Clip, m_clipName) = (download.Clip, url);
        }
        StartMusic();
    }

    private void StartMusic()
    {
        m_bgm.Loop = true;
        var settings = OtherManager.getInstance();
        if (m_bgm.Clip == null || settings.GetVoiceOnOff(MusicSetting) != "ON")
            return;
        m_bgm.Volume = settings.GetVoiceValue(MusicSetting);
        m_bgm.Play();
    }
}
