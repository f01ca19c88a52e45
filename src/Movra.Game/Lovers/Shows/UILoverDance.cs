namespace Movra.Game;

/// <summary>The dance as the main screen and the tasks open it.</summary>
public class UILoverDance : LoverDanceScreen
{
    public static void Show() => Open("LoverDanceUI");

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        EndLead(TASK_SUB_TYPE.GIRL_DANCE);
    }

    protected override void Draw()
    {
        base.Draw();
        PointIfLed(TASK_SUB_TYPE.GIRL_DANCE, "danceBtn");
    }

    protected override void OnDance() => Lovers.MarkDance();

    protected override void OnShowOver() => PointIfLed(TASK_SUB_TYPE.GIRL_DANCE, "Close");
}
