-- What the task journal and the tracker show. The table Tasks precedes this, made of older_tasks.txt. The server
-- keeps a task's progress in its values: for task N the values 1000 + 10 N are its state (1 taken, 2 done, 3 paid),
-- the count, and the map and cell of its goal. Map 0 leads nowhere.

function value(task, number)
  return GetTask(1000 + 10 * task + number)
end

function newtaskmain(index, unused, text)
  local i = 1
  while Tasks[i] do
    NewTask_AddIcon(i, Tasks[i].title, i - 1, "")
    i = i + 1
  end
  return 1
end

function goal(task)
  local state = value(task, 0)
  if state == 0 then return "<c=white>Chưa nhận. Hãy gặp trưởng làng.<c>" end
  if state == 1 then
    return "<c=yellow>" .. Tasks[task].goal .. ": " .. value(task, 1) .. "/" .. Tasks[task].count .. "<c>"
  end
  if state == 2 then return "<c=green>Đã xong. Về báo trưởng làng.<c>" end
  return "<c=cyan>Đã nhận thưởng.<c>"
end

function newtaskrequestinfo(task, unused, text)
  NewTask_TaskTextOut(0, "<c=yellow>" .. Tasks[task].title .. "<c>", 0)
  NewTask_TaskTextOut(1, Tasks[task].text, 0)
  NewTask_TaskTextOut(2, goal(task), 1)
  NewTask_AddNpcFindPath(1, 2, value(task, 2), value(task, 3), value(task, 4))
  return 1
end

function newtaskmaintrace(task, unused, text)
  if not Tasks[task] then return 0 end
  TraceTask_TextOut(1, "<c=cyan>" .. Tasks[task].title .. "<c> " .. goal(task))
  TraceTask_AddFindPath(1, 1, value(task, 2), value(task, 3), value(task, 4))
  return 1
end

-- The goal is on another map.
function Player_NewWorldTask(x, y, map)
  NewWorldTask(map, x, y)
  return 1
end
