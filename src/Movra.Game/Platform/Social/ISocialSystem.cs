namespace Movra.Game;

/// <summary>The service of a social network.</summary>
public interface ISocialSystem
{
    void StartInitSocial(JsonTree parameters);

    bool IsSupportShare();

    bool IsSupportInvite();

    void Share(UIEventCallback? cb);

    void Invite(IReadOnlyList<string> to, UIEventCallback? cb);

    void LogAppEvent(string logEvent, float? valueToSum, JsonTree? parameters);

    void ActivateApp();
}
