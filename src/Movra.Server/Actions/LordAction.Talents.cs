namespace Movra.Server;

internal sealed partial class LordAction
{
    /// <summary>
    /// Learns one level of a talent or, with "max", as many levels as possible. With "unlock", learns the talent's
    /// prerequisite instead.
    /// </summary>
    public void studyGenius()
    {
        var (talents, id) = (new Talents(Player), Form.Id("genius_id"));
        if (Form.Text("unlock") == "1")
            id = talents.LearnPrerequisite(id);
        else
            talents.Learn(id, Form.Text("max") == "1" ? int.MaxValue : 1);
        (Reply["genius_id"], Reply["genius_lv"]) = (id, talents.LevelOf(id));
        (Reply["genius_point"], Reply["used_point"]) =
            (Player.Data.Int("genius_point"), Player.Data.Int("genius_page.used_point"));
    }
}
