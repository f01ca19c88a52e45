namespace Movra.Game;

public sealed partial class GlobalManager
{
    private const string MusicSetting = "Voice_Background2";

    /// <summary>Plays music from its beginning, the last one again for an empty name.</summary>
    public void PlayBackGroundMusic(string name)
    {
        if (name.Length > 0)
            m_ownMusic = name;
        if (NameOr(name) is { Length: > 0 } music)
            StartRoutine(PlayBackGroundMusicAsync(m_bgmName = music));
    }

    /// <summary>As <see cref="PlayBackGroundMusic"/>, with music from an address.</summary>
    public void PlayBackGroundMusicByUrl(string url)
    {
        if (NameOr(url) is { Length: > 0 } music)
            StartRoutine(PlayBackGroundMusicAsyncByUrl(
                m_bgmName = music, static () => UIMgr.instance.ShowMessage(Localization.Get("sound_url_silent"))));
    }

    /// <summary>Plays a place's music: that from the player's address for it or, without one, the game's own.</summary>
    public void PlayPlaceMusic(string url, string own)
    {
        m_ownMusic = own;
        if (url.Length == 0)
            PlayBackGroundMusic(own);
        else
            StartRoutine(PlayBackGroundMusicAsyncByUrl(m_bgmName = url, () => PlayBackGroundMusic(own)));
    }

    /// <summary>Ends music from an address that the player has taken back.</summary>
    public void ReturnToOwnMusic()
    {
        if (m_bgmName != m_ownMusic && m_bgmName != MAIN_CITY_BGM_URL && m_bgmName != OCCUPATION_BGM_URL
            && m_bgmName != WORLD_BGM_URL)
            PlayBackGroundMusic(m_ownMusic);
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

    private string NameOr(string name) => string.IsNullOrEmpty(name) ? m_bgmName : name;

    // Whoever waits for its music may find that other music was asked for meanwhile.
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

    private IEnumerator PlayBackGroundMusicAsyncByUrl(string url, Action failed)
    {
        if (m_clipName != url || m_bgm.Clip == null)
        {
            var download = new ClipDownload(url);
            yield return download;
            if (m_bgmName != url)
                yield break;
            if (download.Clip == null)
            {
                Log.Error(download.Error);
                // What plays goes on, and is what is played again.
                m_bgmName = m_clipName;
                failed();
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
