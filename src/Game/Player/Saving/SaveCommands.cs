/*
 * Turns a place in the record and a value into a FileCmd and returns it, without sending it or
 * touching the record. The public methods all go through New, which takes the path from FieldPath
 * and the value's text and type from SaveValue. For one map entry or list element, Field names the
 * whole map or list, and OfEntry or OfElement adds the key.
 */
using System.Numerics;
using Varrowmede.Protocol.Api;
using static Varrowmede.Protocol.Api.FileCmd.Types;
using ProjectConfig = Varrowmede.Util.ProjectConfig;

namespace Varrowmede.Player.Saving;

/// <summary>
/// Describes changes of the record for the server. The reason says why; commands of one operation share a group.
/// </summary>
public static class SaveCommands
{
    /// <summary>
    /// Carries the difference, not the new total: 5 goes out as "5" typed Integer, 0.5 as "0.500"
    /// typed Double.
    /// </summary>
    public static FileCmd Increase<T>(this FieldPath number, T amount, string reason, ulong group = 0)
        where T : INumber<T> => New(FileCmdAction.Incr, number, SaveValue.Of(amount), reason, group);

    public static FileCmd Update<T>(this FieldPath place, T value, string reason, ulong group = 0) =>
        New(FileCmdAction.Update, place, SaveValue.Of(value), reason, group);

    /// <summary>Deletes a text, a part, or a whole map or list.</summary>
    public static FileCmd Delete(this FieldPath place, string reason, ulong group = 0) =>
        New(FileCmdAction.Delete, place, SaveValue.NothingAt(place), reason, group);

    /// <summary>Puts an entry into a map, or in the place of the one there.</summary>
    public static FileCmd UpdateValueByKey<TKey, T>(
        this FieldPath map, TKey key, T value, string reason, ulong group = 0) =>
        OfEntry(New(FileCmdAction.Update, map, SaveValue.Of(value), reason, group), key);

    /// <summary>The same: to the server a new entry is an update too.</summary>
    public static FileCmd InsertValueByKey<TKey, T>(
        this FieldPath map, TKey key, T value, string reason, ulong group = 0) =>
        map.UpdateValueByKey(key, value, reason, group);

    /// <summary>
    /// The value type is Object whatever the map holds, while DeleteValueByIndex goes by the type
    /// of the element.
    /// </summary>
    public static FileCmd DeleteValueByKey<TKey>(this FieldPath map, TKey key, string reason, ulong group = 0) =>
        OfEntry(New(FileCmdAction.Delete, map, ("", FileCmdValueType.Object), reason, group), key);

    public static FileCmd InsertValueByIndex<T>(
        this FieldPath list, int index, T value, string reason, ulong group = 0) =>
        OfElement(New(FileCmdAction.Insert, list, SaveValue.Of(value), reason, group), index);

    public static FileCmd UpdateValueByIndex<T>(
        this FieldPath list, int index, T value, string reason, ulong group = 0) =>
        OfElement(New(FileCmdAction.Update, list, SaveValue.Of(value), reason, group), index);

    /// <summary>
    /// Index makes a place of one element, so NothingAt goes by the element's type: a list of ints
    /// gives "0", where the list itself would give "[]". It throws if the place is no list.
    /// </summary>
    public static FileCmd DeleteValueByIndex(this FieldPath list, int index, string reason, ulong group = 0) =>
        OfElement(New(FileCmdAction.Delete, list, SaveValue.NothingAt(list.Index(index)), reason, group), index);

    private static FileCmd New(
        FileCmdAction action, FieldPath place, (string Text, FileCmdValueType Type) value, string reason,
        ulong group) =>
        new()
        {
            Action = action,
            Field = place.ToString(),
            Value = value.Text,
            ValueType = value.Type,
            ActionReason = reason,
            Group = group,
            VersionCode = ProjectConfig.VERSION_CODE,
        };

    private static FileCmd OfEntry<TKey>(FileCmd command, TKey key)
    {
        // Written as FieldPath.Key writes it, so both name an entry alike: 4 becomes "4", an enum
        // its number.
        command.KeyName = SaveValue.Of(key).Text;
        return command;
    }

    private static FileCmd OfElement(FileCmd command, int index)
    {
        // Set for list elements only; commands for map entries leave FieldType at its default.
        command.FieldType = FileCmdValueType.Object;
        return OfEntry(command, index);
    }
}
