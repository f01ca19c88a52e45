namespace Movra.Server;

internal sealed partial class BuildingAction
{
    private Institute Institute => new(Player);

    public void studyTech() => Reply["end_time"] = Study(atOnce: false);

    /// <summary>Ends the running study for diamonds, or studies the technology at once.</summary>
    public void immediatelyStudyTech()
    {
        var idu = Form.Id("build_idu");
        if (Institute.IsBusy(idu))
            EndStudy(idu, atOnce: true);
        // A study that the order meant may have ended by itself before it came.
        else if (Form.Int("running") == 0)
            Study(atOnce: true);
        Reply["end_time"] = Now;
    }

    public void freeTech()
    {
        var idu = Form.Id("build_idu");
        var left = Player.Building(idu, Institute.Type).Long("end_time") - Now;
        if (left > Player.FreeTime)
            throw TooEarly("msg_code_434", Now + left);
        EndStudy(idu, atOnce: false);
    }

    private void EndStudy(string idu, bool atOnce)
    {
        var institute = Player.Building(idu, Institute.Type);
        if (atOnce)
            NewBill().PayAtOnce(institute.Long("end_time") - Now);
        institute["end_time"] = Math.Min(Now, institute.Long("end_time"));
        Institute.CatchUp();
    }

    private long Study(bool atOnce)
    {
        var (idu, tech) = (Form.Id("build_idu"), Form.Id("tech_id"));
        Player.Building(idu, Institute.Type);
        var row = Institute.RowsOf(tech).Tree((Player.Data.Int("techView.tech." + tech) + 1).ToString());
        if (row == null || Institute.IsBusy(idu))
            throw new RefusalException("msg_impossible_upgrade");
        if (Player.FinishedLevel(idu) < row.Int("up_need_buildlv")
            || row["need_tech"].Amounts().Any(need => Player.Data.Int("techView.tech." + need.Id) < need.Amount))
            throw new RefusalException("msg_code_102");
        var seconds = BuffRule.Rounded(row.Long("need_time"), Player.FloatBuff("10_spd_technology"));
        var bill = NewBill().Add(row["need_res"]);
        if (atOnce)
            bill.PayAtOnce(seconds <= Player.FreeTime ? 0 : seconds);
        else
            bill.Pay();
        return Institute.Study(idu, tech, atOnce ? 0 : seconds);
    }
}
