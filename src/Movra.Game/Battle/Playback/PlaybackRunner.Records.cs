namespace Movra.Game;

// Carries out each recorded action according to its "record_type".
public partial class PlaybackRunner
{
    private const float FadeSeconds = 2, DestroySeconds = 3;
    private const int MaxUnits = 64;

    private static void FirePercentChange(SceneObject unit, string property, float percent) =>
        unit.GetPropController().FirePropertyChangeEvent(property, JsonTree.Create("percent", percent));

    private static List<Vector3> PointsOf(JsonTree record) =>
        [.. record.GetObjectList("points").Select(ListToVector).OfType<Vector3>()];

    private static void CreateUnit(JsonTree record, Vector3 pos)
    {
        // Skips invalid units, units that already exist, and units beyond the limit.
        if (ReplayValidator.SanitizeUnit(record.GetSubJsonTree("ps")) is not { } ps
            || Battle.GetHeroByUID(ps.GetString("uid")) != null
            || Battle.AllUnits().Count() >= MaxUnits)
            return;
        var side = GetMaster(record.GetString("master"));
        if (ObjectBuilder.instance.CreateXViewObject(side, ps, pos, Quaternion.Identity) is { } unit)
            side.GetFormationController().AddHero(unit);
    }

    private static void ShowDeath(SceneObject unit)
    {
        unit.GetAvatarController().HiddenCombatBloodBar();
        unit.GetPropController().SetBool("view_obj_death", true);
        FirePercentChange(unit, "hp", 0);
        FirePercentChange(unit, "rage", 0);
        unit.FireEvent("die", JsonTree.Create("gameObject", unit));
        unit.GetAnimationController().Play("Death");
        unit.GetAvatarController().RemoveAllFX();
        unit.GetAvatarController().FadeOut(FadeSeconds);
        GridManager.instance.ClearStandPos(unit);
        Destroy(unit, DestroySeconds);
    }

    private static void ShowText(AvatarController avatar, string kind, JsonTree record)
    {
        var text = Markup.Escape(record.GetString("text"));
        var flowId = record.GetString("flow_id");
        var color = record.GetString("color");
        var delay = record.GetFloat("delay");
        if (kind == "flow_tip_id")
            avatar.FlowTextByID(flowId, text, delay);
        else if (kind == "flow_tip_buf")
            avatar.FlowBuffText(flowId, record.GetBool("positive"), record.GetString("prefix_text"),
                record.GetFloat("value"), delay);
        else if (kind == "flow_tip_eff")
            avatar.FlowObjectEffectText(record.GetString("name"), color, delay);
        else if (ReplayValidator.IsName(record.GetString("template")))
            avatar.FlowText(text, record.GetString("template"), color, record.GetInt("font_size"), delay);
    }

    private void PlayRecord(JsonTree record)
    {
        var kind = record.GetString("record_type");
        var pos = ListToVector(record.GetObject("pos"));
        switch (kind)
        {
            case "xobject" when pos is { } position:
                CreateUnit(record, position);
                break;
            case "fx" when ReplayValidator.SanitizeEffect(PropStringToObject(record.GetSubJsonTree("ps"))) is { } ps:
                if (ObjectBuilder.CreateFxEffect(ps) is { } fx && ps.GetString("type") == "scene"
                    && ps.GetSceneObject("sender") is { } sender)
                    fx.SetOrientation(sender.GetOrientation());
                break;
            case "del_fx":
                ObjectBuilder.DestroyFxEffect(record.GetString("uid"));
                break;
            case "create_corpse" when pos is { } position:
                Battle.CreateCorpse(position);
                break;
            case "destroy_corpse":
                Battle.DestroyCorpse(record.GetInt("idx"));
                break;
            case "camera" when record.GetString("state") == "Closeup":
                GlobalManager.cameraController.GotoState("Closeup",
                    PropStringToObject(record.GetSubJsonTree("ps")) ?? new JsonTree());
                break;
            case "result" when Battle is PlayBackBattleState { battleState: BATTLE_STATE.START } playback:
                playback.Finish(GetMaster(record.GetString("winner")));
                break;
            case "total_hp":
                GlobalManager.instance.eventService.FireEvent("total_hp_change", record);
                break;
            default:
                if (GetHero(record.GetString("uid")) is not { } unit)
                    break;
                PlayVisualAction(unit, kind, record);
                PlayMovement(unit, kind, record);
                if (pos is { } goal)
                    PlayMovementTo(unit, kind, record, goal);
                break;
        }
    }

    private void PlayVisualAction(SceneObject unit, string kind, JsonTree record)
    {
        var avatar = unit.GetAvatarController();
        switch (kind)
        {
            case "dmg" or "heal" or "rage":
                avatar.ShowCombatBloodBar();
                FirePercentChange(unit, kind == "rage" ? "rage" : "hp", record.GetFloat("value"));
                break;
            case "flow_tip_id" or "flow_tip_buf" or "flow_tip_eff" or "flow_text":
                ShowText(avatar, kind, record);
                break;
            case "animation":
                unit.GetAnimationController().Play(record.GetString("animation"));
                if (ListToVector(record.GetObject("ps.forward")) is { } facing)
                    unit.SetForward(facing);
                break;
            case "frozen":
                unit.GetFrozenController().Frozen(record.GetFloat("keep_time"));
                break;
            case "hidden":
                unit.GetHiddenController().Hidden();
                break;
            case "cancel_hidden":
                unit.GetHiddenController().CancelHidden();
                break;
            case "death" when !record.GetBool("is_reborn"):
                ShowDeath(unit);
                break;
            case "scale":
                unit.CheckAddComponent<ModifierController>()
                    .AddScaleModifier(record.GetFloat("scale"), record.GetFloat("speed"), record.GetString("s_uid"));
                break;
            case "cancel_scale":
                unit.GetComponent<ModifierController>()?.CancelScaleModifier(record.GetString("s_uid"));
                break;
            case "set_material" when AssetStore.Current.Has<Material>(record.GetString("material_name")):
                unit.Need<MaterialController>().SetMaterial(record.GetString("material_name"),
                    record.GetInt("is_add_material"));
                break;
            case "restore_material":
                unit.Need<MaterialController>().RestoreMaterial(record.GetInt("is_add_material"));
                break;
        }
    }

    private void PlayMovement(SceneObject unit, string kind, JsonTree record)
    {
        var (speed, seconds) = (record.GetFloat("speed"), record.GetFloat("keep_time"));
        switch (kind)
        {
            case "move_to_front_line" when Battle.GetHeroByUID(record.GetString("target_uid")) is { } target:
                unit.GetMoveController().MoveToTarget(target, record.GetInt("dist"), 0, speed, false);
                break;
            case "change_speed":
                unit.GetMoveController().SetSpeed(speed);
                break;
            case "stop_move":
                unit.GetMoveController().StopMove();
                break;
            case "bounce":
                unit.GetBounceController().Bounce(record.GetFloat("height"), record.GetFloat("floating_time"), seconds);
                break;
            case "circle_move":
                unit.GetCircleMoveController().CircleMove(PointsOf(record), seconds);
                break;
            case "line_move":
                unit.GetLineMoveController().Move(PointsOf(record), seconds, record.GetFloat("delayTime"));
                break;
            case "charge":
                unit.GetChargeController().Charge(GetHero(record.GetString("target")), speed,
                    record.GetInt("far_dist"));
                break;
            case "update_charge":
                unit.GetChargeController().UpdateTarget(GetHero(record.GetString("target")));
                break;
            case "stop_charge":
                unit.GetChargeController().StopCharge();
                break;
            case "forward" when ListToVector(record.GetObject("forward")) is { } forward:
                unit.SetForward(forward);
                break;
        }
    }

    private void PlayMovementTo(SceneObject unit, string kind, JsonTree record, Vector3 pos)
    {
        var seconds = record.GetFloat("keep_time");
        switch (kind)
        {
            case "move_to_pos":
                unit.GetMoveController().MoveToFixedPos(pos, record.GetFloat("speed"), false);
                break;
            case "hitback":
                unit.GetHitBackController().HitBack(pos, seconds);
                break;
            case "hitfly":
                unit.GetHitFlyController().HitFly(pos, seconds, record.GetFloat("angle", 30));
                break;
            case "jumpAndAttack":
                unit.GetJumpAndAttackController().JumpAndAttack(pos, seconds, record.GetFloat("angle", 50));
                break;
            case "teleport" when ListToVector(record.GetObject("target")) is { } point:
                unit.GetMoveController().Teleport(pos, point);
                break;
            case "teleport":
                unit.GetMoveController().Teleport(pos, GetHero(record.GetString("target")));
                break;
            case "set_pos":
                unit.SetPosition(pos);
                break;
        }
    }
}
