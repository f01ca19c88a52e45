namespace Movra.Server;

internal sealed partial class TaskAction
{
    public void personActivityView() => Reply.Merge(ScoreEvents.PersonalView(Player));

    public void expeditionActivityView() => Reply.Merge(ScoreEvents.ExpeditionView(Player));
}
