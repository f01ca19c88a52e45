namespace Movra.Game;

/// <summary>
/// Base class of screens with a switch that records the socket's traffic and a button that saves the recording.
/// </summary>
public abstract class SocketLogScreen : DebugScreen
{
    private static ZubSocketController? socketCtrl =>
        GlobalManager.main_actor == null ? null : GlobalManager.main_actor.GetComponent<ZubSocketController>();

    private Toggle RecordingToggle => xSubObject("startLog").NeedInChildren<Toggle>();

    protected override void OnStart()
    {
        base.OnStart();
        RecordingToggle.Handlers.Add(static on => socketCtrl?.saveLog = on);
        xButton("saveBtn").SetListener(Save);
    }

    protected override void OnOpened(JsonTree arguments) => RecordingToggle.SetSilently(socketCtrl?.saveLog == true);

    private void Save()
    {
        if (socketCtrl is not { } socket)
            return;
        var fileName = DeviceClock.Now.ToString("'tcpLog_'HH-mm-ss", CultureInfo.InvariantCulture);
        xLabel("path").Text = Markup.Escape(
            DebugSettings.Save(fileName, string.Concat(socket.log.Select(static line => line + "\n"))));
        socket.log.Clear();
    }
}
