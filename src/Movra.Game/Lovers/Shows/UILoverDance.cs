namespace Movra.Game;

/// <summary>The dance screen that opens from the main screen, the companions' hall or a task.</summary>
public class UILoverDance : LoverDanceScreen
{
    public static void Show() => Open("LoverDanceUI");

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        EndGuidance(TASK_SUB_TYPE.GIRL_DANCE);
    }

    protected override void Draw()
    {
        base.Draw();
        PointIfGuided(TASK_SUB_TYPE.GIRL_DANCE, "danceBtn");
    }

    protected override void OnDance() => Lovers.ReportFirstDance();

    protected override void OnShowOver() => PointIfGuided(TASK_SUB_TYPE.GIRL_DANCE, "Close");
}
