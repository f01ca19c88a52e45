namespace Movra.Game;

// Records visible actions, with a method for each kind.
public partial class PlaybackRecorder
{
    public void RecordCreateXViewObject(SceneObject master, JsonTree ps, Vector3 pos, Quaternion orient)
    {
        if (!IsRecording)
            return;
        var unit = JsonTree.Create(
            "id", ps.GetString("id"), "uid", ps.GetString("uid"), "level", ps.GetString("level"),
            "quality", ps.GetInt("quality"), "sub_quality", ps.GetInt("sub_quality"),
            "skill", ps.GetSubJsonTree("skill"));
        if (ps.GetString("ride_path") is { Length: > 0 } ride)
            unit["ride_path"] = ride;
        RecordAction("xobject", "ps", unit, "master", GetMasterID(master), "pos", pos);
    }

    public void RecordCreateFx(JsonTree ps) => RecordAction("fx", "ps", ps);

    public void RecordDestroyFx(string fxUID) => RecordAction("del_fx", "uid", fxUID);

    public void RecordDamage(SceneObject unit) => RecordAction("dmg", "uid", unit, "value", HealthOf([unit]));

    public void RecordHeal(SceneObject unit) => RecordAction("heal", "uid", unit, "value", HealthOf([unit]));

    public void RecordRage(SceneObject unit) => RecordAction(
        "rage", "uid", unit, "value",
        Fraction(unit.GetCombatController().GetRage(), unit.GetCombatController().GetMaxRage()));

    public void RecordFlowTextByID(SceneObject unit, string flowID, string text, float delay) =>
        RecordAction("flow_tip_id", "uid", unit, "text", text, "flow_id", flowID, "delay", OmitZero(delay));

    public void RecordFlowBuffText(SceneObject unit, string flow_id, bool positive, string prefix_text, object value,
        float delay) =>
            RecordAction(
                "flow_tip_buf", "uid", unit, "flow_id", flow_id, "positive", positive, "prefix_text", prefix_text,
                "value", value, "delay", OmitZero(delay));

    public void RecordFlowObjectEffectText(SceneObject unit, string name, string color, float delay) =>
        RecordAction("flow_tip_eff", "uid", unit, "name", name, "color", color, "delay", OmitZero(delay));

    public void RecordHitBack(SceneObject unit, Vector3 pos, float time) =>
        RecordAction("hitback", "uid", unit, "pos", pos, "keep_time", time);

    public void RecordHitFly(SceneObject unit, Vector3 pos, float time, float angle) =>
        RecordAction("hitfly", "uid", unit, "pos", pos, "keep_time", time, "angle", angle);

    public void RecordJumpAndAttack(SceneObject unit, Vector3 pos, float time, float angle) =>
        RecordAction("jumpAndAttack", "uid", unit, "pos", pos, "keep_time", time, "angle", angle);

    public void RecordBounce(SceneObject unit, float height, float floatingTime, float keepTime) =>
        RecordAction("bounce", "uid", unit, "height", height, "keep_time", keepTime, "floating_time", floatingTime);

    public void RecordFrozen(SceneObject unit, float keepTime) =>
        RecordAction("frozen", "uid", unit, "keep_time", keepTime);

    public void RecordCircleMove(SceneObject unit, IEnumerable<Vector3> points, float keepTime) =>
        RecordAction("circle_move", "uid", unit, "points", VectorsToList(points), "keep_time", keepTime);

    public void RecordLineMove(SceneObject unit, IEnumerable<Vector3> points, float keepTime, Easing ease,
        float delayTime) => RecordAction(
            "line_move", "uid", unit, "points", VectorsToList(points), "keep_time", keepTime, "ease", ease.ToString(),
            "delayTime", delayTime);

    public void RecordHidden(SceneObject unit) => RecordAction("hidden", "uid", unit);

    public void RecordCancelHidden(SceneObject unit) => RecordAction("cancel_hidden", "uid", unit);

    public void RecordSetPosition(SceneObject unit, Vector3 pos) => RecordAction("set_pos", "uid", unit, "pos", pos);

    public void RecordCharge(SceneObject unit, SceneObject? target, float speed, float farDist) =>
        RecordAction("charge", "uid", unit, "target", UnitOrEmpty(target), "speed", speed, "far_dist", farDist);

    public void RecordUpdateChargeTarget(SceneObject unit, SceneObject? target) =>
        RecordAction("update_charge", "uid", unit, "target", UnitOrEmpty(target));

    public void RecordStopCharge(SceneObject unit) => RecordAction("stop_charge", "uid", unit);

    public void RecordMoveToFrontLine(SceneObject unit, SceneObject targetUnit, float dist, float speed) =>
        RecordAction("move_to_front_line", "uid", unit, "target_uid", UidOf(targetUnit), "dist", dist, "speed", speed);

    public void RecordMoveToPos(SceneObject unit, Vector3 pos, float speed) =>
        RecordAction("move_to_pos", "uid", unit, "pos", pos, "speed", speed);

    public void RecordStopMove(SceneObject unit) => RecordAction("stop_move", "uid", unit);

    public void RecordChangeMoveSpeed(SceneObject unit, float speed) =>
        RecordAction("change_speed", "uid", unit, "speed", speed);

    public void RecordTeleport(SceneObject unit, Vector3 pos, SceneObject? lockTarget) =>
        RecordAction("teleport", "uid", unit, "target", UnitOrEmpty(lockTarget), "pos", pos);

    public void RecordTeleport(SceneObject unit, Vector3 pos, Vector3 lockTarget) =>
        RecordAction("teleport", "uid", unit, "target", lockTarget, "pos", pos);

    public void RecordHeroDeath(SceneObject unit, bool isNeedReborn) =>
        RecordAction("death", "uid", unit, "is_reborn", isNeedReborn);

    public void RecordCreateCorpse(Vector3 pos) => RecordAction("create_corpse", "pos", pos);

    public void RecordDestroyCorpse(int idx) => RecordAction("destroy_corpse", "idx", idx);

    public void RecordCamera(string state, JsonTree ps) => RecordAction("camera", "state", state, "ps", ps);

    public void RecordScale(SceneObject unit, float scale, float speed, string uid) =>
        RecordAction("scale", "scale", scale, "speed", speed, "s_uid", uid, "uid", unit);

    public void RecordCancelScale(SceneObject unit, string uid) =>
        RecordAction("cancel_scale", "uid", unit, "s_uid", uid);

    public void RecordForwardChange(SceneObject unit, Vector3 forward) =>
        RecordAction("forward", "uid", unit, "forward", forward);

    public void RecordSetMaterial(SceneObject unit, string materialName, bool isAddMaterial) =>
        RecordAction("set_material", "uid", unit, "material_name", materialName, "is_add_material",
            isAddMaterial ? 1 : 0);

    public void RecordRestoreMaterial(SceneObject unit, bool isAddMaterial) =>
        RecordAction("restore_material", "uid", unit, "is_add_material", isAddMaterial ? 1 : 0);

    public void RecordAnimation(SceneObject unit, string name, bool restartSame, JsonTree? cfg) =>
        RecordAction("animation", "uid", unit, "animation", name, "restart", restartSame, "ps", cfg);

    public void RecordBattleTotalHp(FormationController formationA, FormationController formationB) => RecordAction(
        "total_hp",
        "a", HealthOf([.. formationA.Where(static unit => !unit.IsDead())]),
        "b", HealthOf([.. formationB.Where(static unit => !unit.IsDead())]));

    public void RecordBattleResule(SceneObject? winner, SceneObject? loser) =>
        RecordAction("result", "winner", GetMasterID(winner));

    private static object UnitOrEmpty(SceneObject? unit) => (object?)unit ?? "";

    private static float? OmitZero(float seconds) => seconds > 0 ? seconds : null;

    private static float Fraction(float part, float whole) => whole > 0 ? part / whole : 0;

    private static float HealthOf(ReadOnlySpan<SceneObject> units)
    {
        var (health, maxHealth) = (0f, 0f);
        foreach (var unit in units)
        {
            health += unit.GetCombatController().GetHP();
            maxHealth += unit.GetCombatController().GetMaxHP();
        }
        return Fraction(health, maxHealth);
    }
}
